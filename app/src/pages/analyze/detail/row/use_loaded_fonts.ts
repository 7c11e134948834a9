import { useEffect } from 'react'
import { loadedFonts } from '#app/utils/font_res_manager.ts'
import type { LineChartController, RadarChartController } from '#packages/plumo_my_chart/index.ts'

/** Draws a chart again when a font has loaded, since that changes the widths of its texts. */
export function useLoadedFonts(chart: LineChartController | RadarChartController): void {
  useEffect(() => loadedFonts.listen(() => chart.measureAgain()), [chart])
}
