/** Records the texts that charts draw on the page's canvases, with their places. */

import { onTestFinished, vi } from 'vitest'

export interface DrawnText {
  readonly text: string
  readonly left: number
  readonly right: number
  readonly top: number
  readonly bottom: number
}

/** Returns the texts of each canvas's latest drawing. To be called before anything is drawn. */
export function watchTexts(): () => readonly DrawnText[] {
  const texts = new Map<HTMLCanvasElement, DrawnText[]>()
  const prototype = CanvasRenderingContext2D.prototype
  const { fillText, clearRect } = prototype
  vi.spyOn(prototype, 'clearRect').mockImplementation(function (this: typeof prototype, ...area) {
    texts.set(this.canvas, [])
    clearRect.apply(this, area)
  })
  vi.spyOn(prototype, 'fillText').mockImplementation(function (this: typeof prototype, text, x, y) {
    const size = this.measureText(text)
    texts.get(this.canvas)?.push({
      text,
      left: x - size.actualBoundingBoxLeft,
      right: x + size.actualBoundingBoxRight,
      top: y - size.actualBoundingBoxAscent,
      bottom: y + size.actualBoundingBoxDescent,
    })
    fillText.call(this, text, x, y)
  })
  onTestFinished(() => void vi.restoreAllMocks())
  return () => [...texts].flatMap(([canvas, drawn]) => (canvas.isConnected ? drawn : []))
}
