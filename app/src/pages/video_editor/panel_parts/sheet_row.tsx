import type { ReactNode } from 'react'
import styles from '#app/pages/video_editor/panel_parts/sheet_row.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'

interface SheetRowProps {
  /** Two arrows lead back to the sheet of a tool, one leads out of the tool. */
  readonly backIcon: 'second' | 'third'
  readonly onBack: () => void
  /** Its items. */
  readonly children: ReactNode
}

/** A sheet of the editor: the way back, and what can be done. */
export function SheetRow({ backIcon, onBack, children }: SheetRowProps) {
  return (
    <div className={styles.row}>
      <button type="button" className={styles.back} aria-label="返回" onClick={onBack}>
        <img
          src={imgNoX(`video_editor_${backIcon}_back_icon`)}
          alt=""
          width={20}
          height={20}
          draggable={false}
        />
      </button>
      <div className={styles.items}>{children}</div>
    </div>
  )
}
