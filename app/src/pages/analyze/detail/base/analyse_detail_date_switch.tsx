/** The switch between the last week and the last month. */

import styles from '#app/pages/analyze/detail/base/analyse_detail_date_switch.module.css'

export type AnalyseDetailDateSwitchType = 'week' | 'month'

const captions = { week: '7天', month: '30天' } as const
/**
 * The order sets both the buttons and the server's numbers: week at index 0 becomes 1, month
 * becomes 2.
 */
const periods = ['week', 'month'] as const

/** The server's number for a period. */
export const timeTypeOf = (period: AnalyseDetailDateSwitchType) => periods.indexOf(period) + 1

interface AnalyseDetailDateSwitchProps {
  type: AnalyseDetailDateSwitchType
  onChanged: (type: AnalyseDetailDateSwitchType) => void
}

/**
 * Keeps no state: the pressed button follows `type`, so the owner must pass back the period it
 * gets. A tap on the pressed button is reported, too.
 */
export const AnalyseDetailDateSwitch = ({ type, onChanged }: AnalyseDetailDateSwitchProps) => (
  <div className={styles.periods}>
    {periods.map((period) => (
      <button
        key={period}
        type="button"
        aria-pressed={period === type}
        onClick={() => onChanged(period)}
      >
        <span>{captions[period]}</span>
      </button>
    ))}
  </div>
)
