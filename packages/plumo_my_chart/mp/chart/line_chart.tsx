import type { KeyboardEvent } from 'react'
import { Chart, type ChartProps } from '#packages/plumo_my_chart/mp/chart/chart.tsx'
import type { LineChartController } from '#packages/plumo_my_chart/mp/controller/line_chart_controller.ts'
import type { Highlight } from '#packages/plumo_my_chart/mp/core/highlight/highlight.ts'
import type { LegendEntry } from '#packages/plumo_my_chart/mp/core/legend/legend.ts'
import { useGestures } from '#toolkit/gestures.ts'

interface LineChartProps extends ChartProps<LineChartController> {
  /** Told of each point that a tap or a moving finger has marked. */
  readonly onValueSelected?: (highlight: Highlight) => void
  readonly onLegendClick?: (entry: LegendEntry) => void
}

/**
 * Lines over an x axis. A tap marks a point, and a finger that moves sideways takes the mark along;
 * upright it scrolls the page. The arrow keys move the mark, too.
 */
export function LineChart({ controller, label, onValueSelected, onLegendClick }: LineChartProps) {
  const tell = (marked: Highlight | null) => {
    if (marked) onValueSelected?.(marked)
  }
  const gestures = useGestures({
    onTap({ x, y }) {
      const entry = controller.legendEntryAt(x, y)
      if (entry) onLegendClick?.(entry)
      else tell(controller.tap(x, y))
    },
    pan: { axis: 'x', onMove: ({ x, y }) => tell(controller.moveTo(x, y)) },
    // Empty handlers for double taps and pinches, or they would count as taps and pans.
    onDoubleTap: () => {},
    pinch: {},
  })
  const steps: Readonly<Record<string, 1 | -1>> = { ArrowLeft: -1, ArrowRight: 1 }
  const press = (event: KeyboardEvent) => {
    const step = steps[event.key]
    if (!step) return
    event.preventDefault()
    tell(controller.step(step))
  }
  return (
    <div
      ref={gestures}
      role="application"
      aria-label={label}
      // biome-ignore lint/a11y/noNoninteractiveTabindex: it has the arrow keys
      tabIndex={0}
      onKeyDown={press}
      style={{ height: '100%' }}
    >
      <Chart controller={controller} label={label} />
    </div>
  )
}
