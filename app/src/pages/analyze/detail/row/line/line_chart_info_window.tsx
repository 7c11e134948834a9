/*
 * Shows a button over the chart that lists the value of each line at the x of the highlighted
 * point. The point also decides the side: its place among the values of its own line is compared
 * with the middle one.
 */
import {
  leftAxisFormatter,
  rightAxisFormatter,
} from '#app/pages/analyze/detail/row/line/axis_formatters.ts'
import styles from '#app/pages/analyze/detail/row/line/line_chart_info_window.module.css'
import type { Highlight, LineData } from '#packages/plumo_my_chart/index.ts'
import { drawEach } from '#toolkit/draw_each.tsx'

interface LineChartInfoWindowProps {
  data: LineData
  point: Highlight
  onTap: () => void
}

/** The values of all lines on the selected day, in the half of the chart without the point. */
export function LineChartInfoWindow({ data, point, onTap }: LineChartInfoWindowProps) {
  const line = data.dataSets[point.dataSetIndex]
  // With seven values the middle index is 3, so points 3 to 6 put the window on the left. A single
  // value counts as the right half, and so does the middle one.
  const isInRightHalf =
    !!line && line.getEntryIndex(point.x) >= Math.floor((line.values.length - 1) / 2)
  return (
    <button
      type="button"
      className={styles.window}
      data-side={isInRightHalf ? 'left' : 'right'}
      onClick={onTap}
    >
      {drawEach(data.dataSets, ({ label, colors, axisDependency, values }) => {
        const entry = values.find(({ x }) => x === point.x)
        // A line without a value on that day gets no row. Hidden lines have no values at all, so
        // they drop out here too.
        if (!entry) return null
        const format = axisDependency === 'RIGHT' ? rightAxisFormatter : leftAxisFormatter
        return (
          <span className={styles.row}>
            <i style={{ background: colors[0] }} />
            <span>{label}</span>
            <b>{format(entry.y)}</b>
          </span>
        )
      })}
    </button>
  )
}
