import type { ReactNode } from 'react'
import styles from '#app/pages/video_editor/panel_parts/sheet_row.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'

interface SheetRowProps {
  /**
   * The icon with two arrows leads back to the sheet of a tool, the one with a single arrow out of
   * it.
   */
  readonly backIcon: 'second' | 'third'
  readonly onBack: () => void
  /** Its items. */
  readonly children: ReactNode
}

/** A sheet of the editor: a back button and a row of items. */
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
