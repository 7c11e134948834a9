import { useEffect } from 'react'
import { loadedFonts } from '#app/utils/font_res_manager.ts'
import type { LineChartController, RadarChartController } from '#packages/plumo_my_chart/index.ts'

/** Draws a chart again when a font arrives, in which its texts may be wider or narrower. */
export function useLoadedFonts(chart: LineChartController | RadarChartController): void {
  useEffect(() => loadedFonts.listen(() => chart.measureAgain()), [chart])
}
