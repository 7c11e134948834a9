/** The head of a card: its title and, at the right end, a view such as a switch. */

import type { ReactNode } from 'react'
import styles from '#app/pages/analyze/detail/base/analyse_detail_data_title.module.css'

interface AnalyseDetailDataTitleProps {
  title: string
  children?: ReactNode
}

export const AnalyseDetailDataTitle = ({ title, children }: AnalyseDetailDataTitleProps) => (
  <header className={styles.head}>
    <h2>{title}</h2>
    {children}
  </header>
)
