/** The picture of a slot. A tap selects the slot, a tap on the selected one opens the crop page. */

import { useLayoutEffect, useRef } from 'react'
import { NativeImage } from '#app/pages/media/pictures/native_image.tsx'
import { filePicture } from '#app/pages/media/pictures/small_pictures.ts'
import styles from '#app/pages/template/view/preview_icon_image_widget.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { getString } from '#app/utils/tovi_localizations.ts'
import { pt2px } from '#app/utils/ui_pixel.ts'
import { ignoreTaps } from '#toolkit/tap_guard.ts'

interface PreviewIconImageWidgetProps {
  path: string
  place: number
  isCurrent: boolean
  /** The audit has rejected the photo. */
  isRejected: boolean
  onChoose: () => void
  onClip: () => void
}

const side = 62

export function PreviewIconImageWidget({
  path,
  place,
  isCurrent,
  isRejected,
  onChoose,
  onClip,
}: PreviewIconImageWidgetProps) {
  const size = Math.ceil(pt2px(side))
  // The preview may select this slot just before a press or during it, which then was not meant to
  // open the crop page.
  const button = useRef<HTMLButtonElement>(null)
  const wasCurrent = useRef(isCurrent)
  useLayoutEffect(() => {
    if (isCurrent) ignoreTaps(button.current)
  }, [isCurrent])
  return (
    <button
      ref={button}
      type="button"
      className={styles.slot}
      aria-label={`${isCurrent ? '编辑' : '查看'}素材 ${place + 1}`}
      aria-current={isCurrent}
      onPointerDown={() => {
        wasCurrent.current = isCurrent
      }}
      onClick={({ detail }) => {
        const isByKey = detail === 0
        if (isByKey ? isCurrent : wasCurrent.current) onClip()
        else onChoose()
      }}
    >
      <NativeImage className={styles.picture} image={filePicture(path, size, size)} />
      {isRejected && <span className={styles.rejected} />}
      {isCurrent && (
        <span className={styles.edit}>
          <img src={imgNoX('ic_preview_edit')} alt="" />
          {getString('vela_mv_preview_edit_tip')}
        </span>
      )}
    </button>
  )
}
