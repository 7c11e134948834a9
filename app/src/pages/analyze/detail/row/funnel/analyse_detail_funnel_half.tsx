/** An indicator on one side of the funnel. A tap shows both of its values in a bubble. */

import { useState } from 'react'
import { FFloat } from '#app/components/standard/f_float.tsx'
import type { AnalyseOverviewIndicatorModel } from '#app/model/analyse_model.ts'
import styles from '#app/pages/analyze/detail/row/funnel/analyse_detail_funnel_half.module.css'
import {
  FunnelMark,
  type FunnelSide,
  funnelColors,
} from '#app/pages/analyze/detail/row/funnel/funnel_legend.tsx'
import { Notifier } from '#toolkit/notifier.ts'

interface AnalyseDetailFunnelHalfProps {
  side: FunnelSide
  /** Missing where the other side has more indicators. */
  indicator: AnalyseOverviewIndicatorModel | undefined
  /** Returns the fraction of a full bar for a number. */
  partOf: (number: number) => number
}

/**
 * Draws the two bars with the `partOf` it is given, which must be the same function for each half
 * of a chart, or their lengths would not fit together.
 */
export function AnalyseDetailFunnelHalf({ side, indicator, partOf }: AnalyseDetailFunnelHalfProps) {
  // Made once and kept between renders. The hook stands before the early return because hooks must
  // run in the same order each time, even if the indicator is missing at first.
  const [isShow] = useState(() => new Notifier(false))
  const { self, industry } = funnelColors[side]
  // Still an element, so that the row has two children whichever side is shorter.
  if (!indicator) return <span />
  // The fraction becomes a percentage of the width: 0.5 gives 50%. A null number gives a bar
  // without length.
  const bar = (number: number | null, color: string) => (
    <i style={{ width: `${partOf(number ?? 0) * 100}%`, background: color }} />
  )
  return (
    <FFloat
      className={`${styles.half} ${styles[side]}`}
      alignment={side === 'attraction' ? 'topRight' : 'topLeft'}
      content={<Values side={side} indicator={indicator} />}
      isShow={isShow}
    >
      <span className={styles.title}>
        <b>{indicator.value}</b>
        <small>{indicator.name}</small>
      </span>
      <span className={styles.bars}>
        {bar(indicator.number, self)}
        {bar(indicator.industryMeanNumber, industry)}
      </span>
    </FFloat>
  )
}

/**
 * Shows the texts that come with the indicator, while the bars are drawn from its separate
 * numbers.
 */
const Values = ({
  side,
  indicator: { value, industryMeanValue },
}: {
  side: FunnelSide
  indicator: AnalyseOverviewIndicatorModel
}) => (
  <div className={`${styles.values} ${styles[side]}`}>
    <FunnelMark side={side} value="self" />
    <span>{value}</span>
    <FunnelMark side={side} value="industry" />
    <span>{industryMeanValue}</span>
    <img src="assets/images/analyse_detail_funnel_bubble_tri.png" alt="" width={10} height={5} />
  </div>
)
