/**
 * The frame of the editor's dark panels: a bar with a title and a tick, and the panel's content.
 */

import type { ReactNode } from 'react'
import { PMPressButton } from '#app/components/standard/standard_button_widget.tsx'
import styles from '#app/pages/video_editor/panel_parts/bottom_action_dialog_widget.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'

interface CommonBottomActionDialogProps {
  /** The height without the phone's lower inset. */
  height: number
  bgColor?: string
  leading?: ReactNode
  title: string
  children: ReactNode
  onConfirm: () => void
  addBottomInset?: boolean
}

export function CommonBottomActionDialog({
  height,
  bgColor,
  leading,
  title,
  children,
  onConfirm,
  addBottomInset = false,
}: CommonBottomActionDialogProps) {
  return (
    <section
      className={styles.panel}
      style={{ height, background: bgColor }}
      data-inset={addBottomInset || undefined}
      aria-label={title}
      data-color-style="Black"
    >
      <div className={styles.bar}>
        <div className={styles.leading}>{leading}</div>
        <h2>{title}</h2>
        <PMPressButton className={styles.confirm} onPressed={onConfirm}>
          <img src={imgNoX('video_editor_text_sticker_save_icon')} alt="确定" />
        </PMPressButton>
      </div>
      {children}
    </section>
  )
}
