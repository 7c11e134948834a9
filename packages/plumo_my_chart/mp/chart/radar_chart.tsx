import { Chart, type ChartProps } from '#packages/plumo_my_chart/mp/chart/chart.tsx'
import type { RadarChartController } from '#packages/plumo_my_chart/mp/controller/radar_chart_controller.ts'

/** Polygons on a web with a spoke for each value. Nothing on it can be tapped. */
export const RadarChart = ({ controller, label }: ChartProps<RadarChartController>) => (
  <Chart controller={controller} label={label} />
)
