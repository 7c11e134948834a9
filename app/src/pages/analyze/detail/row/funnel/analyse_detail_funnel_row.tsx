/** The card that compares an ad with others of its industry. */

import type { AnalyseDetailOverviewModel } from '#app/model/analyse_model.ts'
import {
  AnalyseDetailChartRowContainer,
  type ChartRowProps,
} from '#app/pages/analyze/detail/base/analyse_detail_chart_row_container.tsx'
import { AnalyseDetailFunnelChart } from '#app/pages/analyze/detail/row/funnel/analyse_detail_funnel_chart.tsx'

/**
 * The container picks the answer of the chosen period and calls the child only with loaded data.
 * Because of `grows`, 266 is the least height and not a fixed one.
 */
export const AnalyseDetailFunnelRow = ({ manager }: ChartRowProps<AnalyseDetailOverviewModel>) => (
  <AnalyseDetailChartRowContainer title="数据概览" height={266} grows manager={manager}>
    {(data) => <AnalyseDetailFunnelChart data={data} />}
  </AnalyseDetailChartRowContainer>
)
