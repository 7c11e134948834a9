import type { CSSProperties, ReactNode } from 'react'
import styles from '#app/widgets/expanded_section.module.css'

interface ExpandedSectionProps {
  children: ReactNode
  /** The more rows, the longer it takes. */
  rows: number
}

/** Comes down with its content when it is mounted; what closes it takes it away at once. */
export const ExpandedSection = ({ children, rows }: ExpandedSectionProps) => (
  <div className={styles.section} style={{ '--duration': `${rows * 50}ms` } as CSSProperties}>
    <div className={styles.content}>{children}</div>
  </div>
)
