import type { Controller } from '#packages/plumo_my_chart/mp/controller/controller.ts'
import { ChartCanvas } from '#packages/plumo_my_chart/mp/core/utils/chart_canvas.ts'

/**
 * Draws a chart on an element at the resolution of the screen, and again whenever the element is
 * resized. Returns the function that ends it.
 */
export function showChart(element: HTMLCanvasElement, controller: Controller): () => void {
  const context = element.getContext('2d')
  if (!context) throw new Error('the browser gives no canvas to draw on')
  const attached = new AbortController()
  const { signal } = attached
  let shown = { width: 0, height: 0, density: 0 }
  const adapt = () => {
    const { clientWidth: width, clientHeight: height } = element
    const density = window.devicePixelRatio
    // While its page is covered, the chart stays as it is.
    if (width === 0 || height === 0) return
    if (shown.width === width && shown.height === height && shown.density === density) return
    shown = { width, height, density }
    element.width = Math.round(width * density)
    element.height = Math.round(height * density)
    const { fontFamily } = getComputedStyle(element)
    controller.showOn(new ChartCanvas(context, width, height, density, fontFamily))
  }
  adapt()
  const resized = new ResizeObserver(adapt)
  resized.observe(element)
  // Another density comes with another zoom of the browser or another screen.
  window.addEventListener('resize', adapt, { signal })
  element.addEventListener('contextrestored', () => controller.draw(), { signal })
  return () => {
    resized.disconnect()
    attached.abort()
    controller.showOn(null)
  }
}
