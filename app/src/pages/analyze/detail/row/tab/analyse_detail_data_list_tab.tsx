/** A card for each kind of thing that uses an ad: how many do, and how many it is for others. */

import type { AnalyseDetailTabInfoUseRatioInfo } from '#app/model/analyse_model.ts'
import styles from '#app/pages/analyze/detail/row/tab/analyse_detail_data_list_tab.module.css'
import { dragSideways } from '#toolkit/drag_sideways.ts'
import { centreInRow } from '#toolkit/smooth_scroll.ts'

interface AnalyseDetailDataListTabProps {
  kinds: readonly AnalyseDetailTabInfoUseRatioInfo[]
  /** The place of the chosen one. */
  kind: number
  onTabChanged: (kind: number) => void
}

export const AnalyseDetailDataListTab = ({
  kinds,
  kind,
  onTabChanged,
}: AnalyseDetailDataListTabProps) => (
  <div ref={dragSideways} className={styles.strip}>
    {kinds.map(({ name, number, industryMeanNumber }, index) => (
      <button
        // biome-ignore lint/suspicious/noArrayIndexKey: a kind is its place
        key={index}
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
