/** The legend of the funnel, with a pair of colours for each side. */

import styles from '#app/pages/analyze/detail/row/funnel/funnel_legend.module.css'

export type FunnelSide = 'attraction' | 'transform'

/**
 * Each pair needs the same keys as `labels`, since a mark looks up its colour and its caption with
 * one `value`. The bars take their colours from here, too, so they match the legend.
 */
export const funnelColors = {
  attraction: { self: '#20dcd8', industry: '#bcf4f3' },
  transform: { self: '#007aff', industry: '#b2d7ff' },
} as const

const labels = { self: '本素材', industry: '行业均值' } as const

interface FunnelMarkProps {
  side: FunnelSide
  value: keyof typeof labels
}

export const FunnelMark = ({ side, value }: FunnelMarkProps) => (
  <span className={styles.mark}>
    <i style={{ background: funnelColors[side][value] }} />
    {labels[value]}
  </span>
)

interface FunnelLegendProps {
  side: FunnelSide
  /**
   * Null leaves the heading empty.
   */
  groupName: string | null
}

export const FunnelLegend = ({ side, groupName }: FunnelLegendProps) => (
  <div className={styles.legend}>
    <h3>{groupName}</h3>
    <FunnelMark side={side} value="self" />
    <FunnelMark side={side} value="industry" />
  </div>
)
