import type { CSSProperties, ReactNode } from 'react'
import styles from '#app/widgets/expanded_section.module.css'

interface ExpandedSectionProps {
  children: ReactNode
  /** The number of rows, which sets the duration of the animation. */
  rows: number
}

/** Unfolds its content when it is mounted. There is no animation for closing. */
export const ExpandedSection = ({ children, rows }: ExpandedSectionProps) => (
  <div className={styles.section} style={{ '--duration': `${rows * 50}ms` } as CSSProperties}>
    <div className={styles.content}>{children}</div>
  </div>
)
