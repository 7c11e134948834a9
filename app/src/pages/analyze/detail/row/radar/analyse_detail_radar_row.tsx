/** The card with the viewers' reactions to an ad, beside the mean of its industry. */

import type { BehaviorData } from '#app/model/radar_behavior_data.ts'
import {
  AnalyseDetailChartRowContainer,
  type ChartRowProps,
} from '#app/pages/analyze/detail/base/analyse_detail_chart_row_container.tsx'
import styles from '#app/pages/analyze/detail/row/radar/analyse_detail_radar_row.module.css'
import { AnalysisBehaviorWidget } from '#app/pages/analyze/detail/row/radar/analysis_behavior_widget.tsx'
import { AnalysisRadarChart } from '#app/pages/analyze/detail/row/radar/analysis_radar_chart.tsx'
import { drawEach } from '#toolkit/draw_each.tsx'

/** The number of groups for which the card has room. */
const mostGroups = 3

export const AnalyseDetailRadarRow = ({ manager }: ChartRowProps<BehaviorData>) => (
  <AnalyseDetailChartRowContainer title="行为数据" height={466} grows manager={manager}>
    {(data) => (
      <div className={styles.content}>
        <AnalysisRadarChart data={data} />
        {drawEach(data.myBehaviorGroups.slice(0, mostGroups), (group) => (
          <AnalysisBehaviorWidget group={group} />
        ))}
      </div>
    )}
  </AnalyseDetailChartRowContainer>
)
