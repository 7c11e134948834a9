import styles from '#app/pages/creation/widget/usage_badge.module.css'
import { getCountByWan } from '#app/utils/string_utils.ts'

/** Templates that are hardly used are said to be used so often. */
const fewest = 10

/** How many people have made a video from a template lately, in the corner of its cover. */
export const UsageBadge = ({ count }: { count: number | null }) => (
  <span className={styles.badge}>{getCountByWan(Math.max(fewest, count ?? 0))}人使用过</span>
)
