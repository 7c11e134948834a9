/** The picture of a slot. A tap selects the slot, a tap on the selected one opens the crop page. */

import { useLayoutEffect, useRef } from 'react'
import { NativeImage } from '#app/pages/media/pictures/native_image.tsx'
import { filePicture } from '#app/pages/media/pictures/small_pictures.ts'
import styles from '#app/pages/template/view/preview_icon_image_widget.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { getString } from '#app/utils/tovi_localizations.ts'
import { pt2px } from '#app/utils/ui_pixel.ts'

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
/** Milliseconds after its selection in which a tap on a slot was meant to select it. */
const selectionTime = 350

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
  // open the crop page. Nor was the second of two quick taps.
  const wasCurrent = useRef(isCurrent)
  const selectedAt = useRef(0)
  useLayoutEffect(() => {
    if (isCurrent) selectedAt.current = performance.now()
  }, [isCurrent])
  return (
    <button
      type="button"
      className={styles.slot}
      aria-label={`${isCurrent ? '编辑' : '查看'}素材 ${place + 1}`}
      aria-current={isCurrent}
      onPointerDown={({ timeStamp }) => {
        wasCurrent.current = isCurrent && timeStamp - selectedAt.current > selectionTime
      }}
      onClick={({ detail }) => {
        const isByKey = detail === 0
        if (isByKey ? isCurrent : wasCurrent.current) return onClip()
        selectedAt.current = performance.now()
        onChoose()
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
