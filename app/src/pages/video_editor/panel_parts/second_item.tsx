import { type MouseEvent, useState } from 'react'
import styles from '#app/pages/video_editor/panel_parts/second_item.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { frameDrawn } from '#toolkit/frame_drawn.ts'
import { SingleRun } from '#toolkit/single_run.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface SecondItemProps {
  readonly icon: string
  /** The icon while the item is disabled. */
  readonly disabledIcon?: string
  readonly title: string
  readonly isEnabled?: boolean
  /** Returns a promise if it takes time, as an edit does. */
  readonly onTap: (event: MouseEvent) => unknown
}

/**
 * A button in a sheet. It takes no second tap before the result of the first is seen: that would
 * delete, copy or cut what nobody has chosen.
 */
export function SecondItem({
  icon,
  disabledIcon = icon,
  title,
  isEnabled = true,
  onTap,
}: SecondItemProps) {
  const [taps] = useState(() => new SingleRun())
  const tap = async (event: MouseEvent) => {
    await onTap(event)
    await frameDrawn()
  }
  return (
    <button
      type="button"
      className={styles.item}
      disabled={!isEnabled}
      onClick={(event) =>
        unawaited(
          taps.run(() => tap(event)),
          title,
        )
      }
    >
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
