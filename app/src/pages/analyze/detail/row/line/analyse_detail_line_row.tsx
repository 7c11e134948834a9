/** How the indicators of an ad went from day to day. */

import type { AssetsEffectInfo } from '#app/model/assets_effect_info.ts'
import {
  AnalyseDetailChartRowContainer,
  type ChartRowProps,
} from '#app/pages/analyze/detail/base/analyse_detail_chart_row_container.tsx'

export const AnalyseDetailLineRow = ({ manager }: ChartRowProps<readonly AssetsEffectInfo[]>) => (
  <AnalyseDetailChartRowContainer title="效果数据" height={269} manager={manager}>
    {() => null}
  </AnalyseDetailChartRowContainer>
)
