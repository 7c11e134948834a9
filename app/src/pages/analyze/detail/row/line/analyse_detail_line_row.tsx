/** The card with the daily values of an ad's indicators. */

import { useState } from 'react'
import type { AssetsEffectInfo } from '#app/model/assets_effect_info.ts'
import {
  AnalyseDetailChartRowContainer,
  type ChartRowProps,
} from '#app/pages/analyze/detail/base/analyse_detail_chart_row_container.tsx'
import { LineChartDualAxis } from '#app/pages/analyze/detail/row/line/analysis_dual_axis.tsx'
import type { HiddenLines } from '#app/pages/analyze/detail/row/line/effect_chart.ts'
import { ViewStateEmpty } from '#app/widgets/view_state_widget.tsx'

type EffectInfos = readonly AssetsEffectInfo[]

export function AnalyseDetailLineRow({ manager }: ChartRowProps<EffectInfos>) {
  /** The hidden lines of each period, which are kept while the other one is shown. */
  const [hidden, setHidden] = useState<ReadonlyMap<EffectInfos, HiddenLines>>(new Map())
  return (
    <AnalyseDetailChartRowContainer title="效果数据" height={269} manager={manager}>
      {(effectInfos) =>
        effectInfos.length > 0 ? (
          <LineChartDualAxis
            effectInfos={effectInfos}
            hidden={hidden.get(effectInfos) ?? null}
            onHide={(lines) => setHidden(new Map(hidden).set(effectInfos, lines))}
          />
        ) : (
          <ViewStateEmpty />
        )
      }
    </AnalyseDetailChartRowContainer>
  )
}
