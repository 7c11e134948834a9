import { useCallback } from 'react'
import { showChart } from '#packages/plumo_my_chart/mp/chart/show_chart.ts'
import type { Controller } from '#packages/plumo_my_chart/mp/controller/controller.ts'

export interface ChartProps<C extends Controller> {
  readonly controller: C
  /** Describes the chart for screen readers. */
  readonly label: string
}

/** Fills its box with a chart, which appears anew with each new controller. */
export function Chart({ controller, label }: ChartProps<Controller>) {
  const show = useCallback(
    (element: HTMLCanvasElement) => {
      controller.appear()
      return showChart(element, controller)
    },
    [controller],
  )
  return (
    <canvas
      ref={show}
      role="img"
      aria-label={label}
      style={{ display: 'block', width: '100%', height: '100%' }}
    />
  )
}
