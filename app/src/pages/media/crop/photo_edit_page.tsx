/** The crop page for a photo. Closes with the new crop, or with nothing if the user cancels. */

import { useState } from 'react'
import { CropBar } from '#app/pages/media/crop/crop_bar.tsx'
import { type CropInfoData, withoutOwnFile } from '#app/pages/media/crop/crop_info.ts'
import type { CropPageProps } from '#app/pages/media/crop/crop_page_props.ts'
import { ImageCrop } from '#app/pages/media/crop/image_crop.tsx'
import { PhotoCrop } from '#app/pages/media/crop/photo_crop.ts'
import styles from '#app/pages/media/crop/photo_edit_page.module.css'
import { ReplaceButton } from '#app/pages/media/crop/replace_button.tsx'
import { transCodeWithDialogs } from '#app/pages/media/transcode/trans_code_widget.ts'
import { TransCodeType } from '#proto/gen/transcode_pb.js'
import { useRoute } from '#toolkit/navigator/use_route.ts'

export function PhotoEditPage({ cropInfo, needTransCode, pickAgain }: CropPageProps) {
  const { close } = useRoute()
  // Made once, so the user's movements survive renders. A later `cropInfo` would not reach it.
  const [crop] = useState(() => new PhotoCrop(cropInfo))

  // Closes with the bare crop, or with the crop and its file when one is needed.
  async function finish() {
    const cropInfoOrigin = crop.result
    // While the photo moves there is no result, and the press is ignored.
    if (!cropInfoOrigin) return
    if (!needTransCode) return close(cropInfoOrigin)
    const result = await transCodeWithDialogs([cropInfoOrigin], { type: TransCodeType.MV })
    // One crop goes in, so the first entry is its file. Without success the page stays open and
    // the user can try again.
    const made = result.state === 'success' && result.transCodeInfoList[0]
    if (!made) return
    const data: CropInfoData = { cropInfoOrigin, cropInfoTransCode: made, replaced: false }
    close(data)
  }

  async function replace() {
    const picked = await pickAgain?.()
    // The picked photo or clip ends this page without being cropped here, and no file is made even
    // if `needTransCode` is set. Picking nothing leaves the page as it is.
    if (picked) close(withoutOwnFile(picked, true))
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
