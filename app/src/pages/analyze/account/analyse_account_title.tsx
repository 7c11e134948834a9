/** The name of the current advertising account. */

import styles from '#app/pages/analyze/account/analyse_account_title.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'

interface AnalyseAccountTitleProps {
  title: string
  arrowUp?: boolean
  /** Opens the choice of accounts. Without it the name is no button. */
  onTap?: (() => void) | undefined
}

export const AnalyseAccountTitle = ({ title, arrowUp = false, onTap }: AnalyseAccountTitleProps) =>
  onTap ? (
    <button type="button" className={styles.title} aria-expanded={arrowUp} onClick={onTap}>
      <span>{title}</span>
      <img src={imgNoX('analysis_arrow_down')} alt="" width={16} height={16} />
    </button>
  ) : (
    <div className={styles.title}>
      <span>{title}</span>
    </div>
  )
