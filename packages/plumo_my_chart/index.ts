/** Line charts with two y axes, and radar charts, drawn on a canvas. */

export { LineChart } from '#packages/plumo_my_chart/mp/chart/line_chart.tsx'
export { RadarChart } from '#packages/plumo_my_chart/mp/chart/radar_chart.tsx'
export { LineChartController } from '#packages/plumo_my_chart/mp/controller/line_chart_controller.ts'
export { RadarChartController } from '#packages/plumo_my_chart/mp/controller/radar_chart_controller.ts'
export type { TypeFace } from '#packages/plumo_my_chart/mp/core/axis/component_base.ts'
export { ChartData, type LineData } from '#packages/plumo_my_chart/mp/core/data/chart_data.ts'
export { LineDataSet } from '#packages/plumo_my_chart/mp/core/data_set/line_data_set.ts'
export { RadarDataSet } from '#packages/plumo_my_chart/mp/core/data_set/radar_data_set.ts'
export type { Highlight } from '#packages/plumo_my_chart/mp/core/highlight/highlight.ts'
