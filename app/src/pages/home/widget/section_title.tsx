import type { ReactNode } from 'react'
import styles from '#app/pages/home/widget/section_title.module.css'

interface SectionTitleProps {
  title: string | null
  /** A view after the title. */
  label?: ReactNode
  onMore: () => void
}

/** The title of a section of the home tab or the college. */
export const SectionTitle = ({ title, label, onMore }: SectionTitleProps) => (
  <div className={styles.row}>
    <h2 className={styles.title}>
      {title}
      {label}
    </h2>
    <button type="button" className={styles.more} onClick={onMore}>
      更多
      <img src="assets/images/home_title_arrow.png" alt="" width={8} height={8} />
    </button>
  </div>
)
