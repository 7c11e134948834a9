/** How people behave towards an ad, beside the mean of its industry. */

import type { BehaviorData } from '#app/model/radar_behavior_data.ts'
import {
  AnalyseDetailChartRowContainer,
  type ChartRowProps,
} from '#app/pages/analyze/detail/base/analyse_detail_chart_row_container.tsx'

export const AnalyseDetailRadarRow = ({ manager }: ChartRowProps<BehaviorData>) => (
  <AnalyseDetailChartRowContainer title="行为数据" height={466} manager={manager}>
    {() => null}
  </AnalyseDetailChartRowContainer>
)
