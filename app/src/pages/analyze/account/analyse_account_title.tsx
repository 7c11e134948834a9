/** Names the advertising account that is shown. */

import styles from '#app/pages/analyze/account/analyse_account_title.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'

interface AnalyseAccountTitleProps {
  title: string
  arrowUp?: boolean
  /** Without it there is no other account to choose. */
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
