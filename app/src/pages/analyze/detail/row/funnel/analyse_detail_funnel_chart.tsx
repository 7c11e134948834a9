/**
 * Two groups of indicators on either side of a line. For each there are two bars: the ad's own
 * value, and below it the mean of the industry.
 */

import type { AnalyseDetailOverviewModel } from '#app/model/analyse_model.ts'
import styles from '#app/pages/analyze/detail/row/funnel/analyse_detail_funnel_chart.module.css'
import { AnalyseDetailFunnelHalf } from '#app/pages/analyze/detail/row/funnel/analyse_detail_funnel_half.tsx'
import { FunnelLegend } from '#app/pages/analyze/detail/row/funnel/funnel_legend.tsx'
import { funnelScale } from '#app/pages/analyze/detail/row/funnel/funnel_scale.ts'
import { ViewStateEmpty } from '#app/widgets/view_state_widget.tsx'
import { drawEach } from '#toolkit/draw_each.tsx'

/**
 * Further indicators of a group are left out, and have no influence on the scale either.
 */
const maxRows = 3

export function AnalyseDetailFunnelChart({ data }: { data: AnalyseDetailOverviewModel }) {
  // The first group stands on the left and the last on the right. A single group would be both,
  // and so appear on both sides.
  const attraction = data.groups[0]
  const transform = data.groups.at(-1)
  const left = attraction?.indicators.slice(0, maxRows) ?? []
  const right = transform?.indicators.slice(0, maxRows) ?? []
  const indicators = [...left, ...right]
  // One side with indicators is enough for a chart.
  if (!attraction || !transform || indicators.length === 0) return <ViewStateEmpty />

  // The longer side sets the number of rows. With three indicators on the left and one on the
  // right, `right[1]` and `right[2]` are undefined, and those halves stay blank.
  const longer = left.length > right.length ? left : right
  // One scale serves the bars of both sides, so their lengths can be compared. A null counts as 0
  // here, as it does when its bar is drawn.
  const partOf = funnelScale(
    indicators.flatMap(({ number, industryMeanNumber }) => [number ?? 0, industryMeanNumber ?? 0]),
  )
  return (
    <div className={styles.chart}>
      <div className={styles.rows}>
        {drawEach(longer, (_, row) => (
          <div className={styles.row}>
            <AnalyseDetailFunnelHalf side="attraction" indicator={left[row]} partOf={partOf} />
            <AnalyseDetailFunnelHalf side="transform" indicator={right[row]} partOf={partOf} />
          </div>
        ))}
      </div>
      <div className={styles.legend}>
        <FunnelLegend side="attraction" groupName={attraction.groupName} />
        <FunnelLegend side="transform" groupName={transform.groupName} />
      </div>
    </div>
  )
}
