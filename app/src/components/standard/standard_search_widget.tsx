/** The searched words above a list of results, in the look of a search field. */

import styles from '#app/components/standard/standard_search_widget.module.css'
import { img, imgNoX } from '#app/utils/asset_utils.ts'

interface PMSearchBarProps {
  text: string
  /** Opens the page with the real search field. */
  onTap?: () => void
  onCancel?: () => void
}

export function PMSearchBar({ text, onTap, onCancel }: PMSearchBarProps) {
  return (
    <div className={styles.bar}>
      <button type="button" className={styles.field} onClick={() => onTap?.()}>
        <img src={img('search_icon')} alt="" />
        {text ? <span>{text}</span> : <span className={styles.hint}>搜索广告创意</span>}
      </button>
      <button
        type="button"
        className={styles.cancel}
        aria-label="清除"
        onClick={() => onCancel?.()}
      >
        <img src={imgNoX('ic_search_bar_cancel@3x')} alt="" />
      </button>
    </div>
  )
}
