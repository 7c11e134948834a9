import { useMemo, useState } from 'react'
import type { AssetsEffectInfo } from '#app/model/assets_effect_info.ts'
import styles from '#app/pages/analyze/detail/row/line/analysis_dual_axis.module.css'
import {
  createEffectChart,
  type HiddenLines,
} from '#app/pages/analyze/detail/row/line/effect_chart.ts'
import { LineChartInfoWindow } from '#app/pages/analyze/detail/row/line/line_chart_info_window.tsx'
import { useLoadedFonts } from '#app/pages/analyze/detail/row/use_loaded_fonts.ts'
import { type Highlight, LineChart } from '#packages/plumo_my_chart/index.ts'

interface LineChartDualAxisProps {
  effectInfos: readonly AssetsEffectInfo[]
  /** Null until the user has hidden a line for the first time. */
  hidden: HiddenLines | null
  onHide: (hidden: HiddenLines) => void
}

/** The line chart, with the values of a day in a bubble. A tap on a name hides its line. */
export function LineChartDualAxis({ effectInfos, hidden, onHide }: LineChartDualAxisProps) {
  const chart = useMemo(() => createEffectChart(effectInfos, hidden), [effectInfos, hidden])
  useLoadedFonts(chart)
  const [selection, setSelection] = useState<{ chart: typeof chart; point: Highlight }>()

  const toggle = (line: number) => {
    const next = new Set(hidden)
    if (!next.delete(line)) next.add(line)
    // The last line cannot be hidden.
    if (next.size < effectInfos.length) onHide(next)
  }
  const close = () => {
    setSelection(undefined)
    chart.highlightValue(null)
  }
  return (
    <div className={styles.chart}>
      <LineChart
        controller={chart}
        label={effectInfos.map(({ indicatorName }) => indicatorName).join('、')}
        onValueSelected={(point) => setSelection({ chart, point })}
        onLegendClick={({ dataSetIndex }) => toggle(dataSetIndex)}
      />
      {selection?.chart === chart && (
        <LineChartInfoWindow data={chart.data} point={selection.point} onTap={close} />
      )}
    </div>
  )
}
