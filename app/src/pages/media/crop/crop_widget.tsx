/** The page on which the user fits a photo or clip to its slot. */

import { useState } from 'react'
import { type CropInfo, cropInfoText } from '#app/pages/media/crop/crop_info.ts'
import { PhotoEditPage } from '#app/pages/media/crop/photo_edit_page.tsx'
import { VideoEditPage } from '#app/pages/media/crop/video_edit_page.tsx'
import { getPhotoPickTabMode } from '#app/pages/media/pick_model.ts'
import { openReplacementPicker } from '#app/routers/photo_pick_pages.ts'
import type { MvAssetModel } from '#proto/gen/template_pb.js'
import { useDarkTop } from '#toolkit/dark_top.ts'

interface CropWidgetProps {
  cropInfo?: CropInfo
  /** Whether the page also makes the file for the slot. */
  needTransCode?: boolean
  /** Called with the events of a clip's player. */
  cropReportCallBack?: (event: string) => void
  /** The template. With it the user may replace the photo or clip. */
  mvAssetModel?: MvAssetModel
  /** The index of the slot in the template. */
  selectIndex?: number
}

export default function CropWidget({
  cropInfo,
  needTransCode = false,
  cropReportCallBack,
  mvAssetModel,
  selectIndex = 0,
}: CropWidgetProps) {
  if (!cropInfo) throw new Error('There is nothing to crop')
  useDarkTop()
  useState(() =>
    console.debug(
      `打开裁剪的原始信息是 ${cropInfoText(cropInfo)}， needTransCode is ${needTransCode}`,
    ),
  )
  const slot = mvAssetModel?.replaceableAssets[selectIndex]
  const pickAgain =
    slot && (() => openReplacementPicker(slot, getPhotoPickTabMode(mvAssetModel.type)))
  const page = { cropInfo, needTransCode, pickAgain }
  return cropInfo.type === 0 ? (
    <PhotoEditPage {...page} />
  ) : (
    <VideoEditPage {...page} report={cropReportCallBack} />
  )
}
