/*
 * Lays out a close button, a heading and the content passed by the page, in this order.
 */
import type { ReactNode } from 'react'
import styles from '#app/pages/video_editor/cover/cover_bar.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'

interface CoverBarProps {
  /**
   * Without a title, or with an empty one, an empty span takes the place of the heading, so that
   * the save button keeps its position among the children.
   */
  readonly title?: string
  readonly onClose: () => void
  /** The button that saves. */
  readonly children: ReactNode
}

/** The top bar of the cover's pages. */
export const CoverBar = ({ title, onClose, children }: CoverBarProps) => (
  <header className={styles.bar}>
    <button type="button" aria-label="关闭" onClick={onClose}>
      <img src={imgNoX('top_icon_close_white_l_normal@3x')} alt="" />
    </button>
    {title ? <h1>{title}</h1> : <span />}
    {children}
  </header>
)
