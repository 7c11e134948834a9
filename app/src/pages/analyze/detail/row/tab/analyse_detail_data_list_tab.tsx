/** The tabs for plans, groups, creatives and covers, with the number of each that use the ad. */

import type { AnalyseDetailTabInfoUseRatioInfo } from '#app/model/analyse_model.ts'
import styles from '#app/pages/analyze/detail/row/tab/analyse_detail_data_list_tab.module.css'
import { dragSideways } from '#toolkit/drag_sideways.ts'
import { drawEach } from '#toolkit/draw_each.tsx'
import { centreInRow } from '#toolkit/smooth_scroll.ts'

interface AnalyseDetailDataListTabProps {
  kinds: readonly AnalyseDetailTabInfoUseRatioInfo[]
  /** The index of the selected tab. */
  kind: number
  onTabChanged: (kind: number) => void
}

export const AnalyseDetailDataListTab = ({
  kinds,
  kind,
  onTabChanged,
}: AnalyseDetailDataListTabProps) => (
  <div ref={dragSideways} className={styles.strip}>
    {drawEach(kinds, ({ name, number, industryMeanNumber }, index) => (
      <button
        type="button"
        aria-pressed={index === kind}
        onClick={({ currentTarget }) => {
          centreInRow(currentTarget.parentElement, currentTarget, 'smooth')
          onTabChanged(index)
        }}
      >
        <span>
          <b>{number ?? 0}</b> 个{name}
        </span>
        <small>同行标杆 {industryMeanNumber ?? 0} 个</small>
      </button>
    ))}
  </div>
)
