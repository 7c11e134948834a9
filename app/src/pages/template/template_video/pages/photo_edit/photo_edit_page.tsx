/** Fits a photo to its slot. Closes with the new crop, or with nothing where the user cancels. */

import { useState } from 'react'
import type { CropInfoData } from '#app/pages/template/template_video/models/crop_info.ts'
import type { CropPageProps } from '#app/pages/template/template_video/pages/photo_edit/crop_page_props.ts'
import styles from '#app/pages/template/template_video/pages/photo_edit/photo_edit_page.module.css'
import { transCodeWithDialogs } from '#app/pages/template/template_video/pages/photo_edit/trans_code_widget.ts'
import { CropBar } from '#app/pages/template/view/crop_bar.tsx'
import { ImageCrop } from '#app/pages/template/view/image_crop.tsx'
import { PhotoCrop } from '#app/pages/template/view/photo_crop.ts'
import { ReplaceButton } from '#app/pages/template/view/replace_button.tsx'
import { TransCodeType } from '#proto/gen/transcode_pb.js'
import { useRoute } from '#toolkit/navigator/use_route.ts'

export function PhotoEditPage({ cropInfo, needTransCode, pickAgain }: CropPageProps) {
  const { close } = useRoute()
  // Made once per page, so that the user's crop outlives re-rendering; a later change of
  // `cropInfo` has no effect on it.
  const [crop] = useState(() => new PhotoCrop(cropInfo))

  async function finish() {
    const cropInfoOrigin = crop.result
    // Without a result the page stays open.
    if (!cropInfoOrigin) return
    // The caller gets one of two shapes: the bare crop here, or below a `CropInfoData` with the
    // crop and its transcoded version.
    if (!needTransCode) return close(cropInfoOrigin)
    const result = await transCodeWithDialogs([cropInfoOrigin], { type: TransCodeType.MV })
    // Falsy unless transcoding succeeded and gave a first entry. The page then stays open with its
    // crop, and the user can try again.
    const made = result.state === 'success' && result.transCodeInfoList[0]
    if (!made) return
    const data: CropInfoData = { cropInfoOrigin, cropInfoTransCode: made, replaced: false }
    close(data)
  }

  async function replace() {
    const picked = await pickAgain?.()
    if (!picked) return
    // The new pick takes both places, since nothing is transcoded here. `crop.result` is not read,
    // so edits to the old photo are dropped.
    const data: CropInfoData = {
      cropInfoOrigin: picked,
      cropInfoTransCode: picked,
      replaced: true,
    }
    close(data)
  }

  return (
    <div className={styles.page} data-color-style="Black">
      <ImageCrop crop={crop} path={cropInfo.path}>
        {pickAgain && <ReplaceButton className={styles.replace} onPressed={replace} />}
      </ImageCrop>
      <CropBar onDone={finish} />
    </div>
  )
}
