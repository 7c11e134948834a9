import type { MouseEvent } from 'react'
import styles from '#app/pages/video_editor/panel_parts/second_item.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'

interface SecondItemProps {
  readonly icon: string
  /** The icon while the item is disabled. */
  readonly disabledIcon?: string
  readonly title: string
  readonly isEnabled?: boolean
  readonly onTap: (event: MouseEvent) => void
}

/** A button in a sheet. */
export function SecondItem({
  icon,
  disabledIcon = icon,
  title,
  isEnabled = true,
  onTap,
}: SecondItemProps) {
  return (
    <button type="button" className={styles.item} disabled={!isEnabled} onClick={onTap}>
      <img
        src={imgNoX(isEnabled ? icon : disabledIcon)}
        alt=""
        width={24}
        height={24}
        draggable={false}
      />
      {title}
    </button>
  )
}
