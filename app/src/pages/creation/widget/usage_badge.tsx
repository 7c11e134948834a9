import styles from '#app/pages/creation/widget/usage_badge.module.css'
import { getCountByWan } from '#app/utils/string_utils.ts'

/** The smallest number shown. */
const fewest = 10

interface UsageBadgeProps {
  count: number | null
  /** The distance from both edges. */
  inset: number
}

/** The number of a template's recent users, in the corner of its cover. */
export const UsageBadge = ({ count, inset }: UsageBadgeProps) => (
  <span className={styles.badge} style={{ top: inset, left: inset }}>
    {getCountByWan(Math.max(fewest, count ?? 0))}人使用过
  </span>
)
