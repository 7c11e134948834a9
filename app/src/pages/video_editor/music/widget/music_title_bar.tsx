/*
 * Draws a title bar with a close button, for the music library and for the bar that fades in on a
 * category's page.
 */
import type { ReactNode } from 'react'
import styles from '#app/pages/video_editor/music/widget/music_title_bar.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'

interface MusicTitleBarProps {
  readonly title: string
  readonly onClose: () => void
  /** A line along the lower edge of the bar. */
  readonly children: ReactNode
}

/**
 * The children come after the title: a divider in the library, a button that scrolls to the top on
 * a category's page.
 */
export const MusicTitleBar = ({ title, onClose, children }: MusicTitleBarProps) => (
  <header className={styles.bar}>
    <CloseButton onClose={onClose} />
    <h1 className={styles.title}>{title}</h1>
    {children}
  </header>
)

/**
 * Exported by itself for the category header, which has a close button but no title bar.
 */
export const CloseButton = ({ onClose }: Pick<MusicTitleBarProps, 'onClose'>) => (
  <button type="button" aria-label="关闭" className={styles.close} onClick={onClose}>
    <img
      src={imgNoX('editor_music_top_icon_close_white_l_normal@3x')}
      alt=""
      width={24}
      height={24}
    />
  </button>
)
