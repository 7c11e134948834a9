/** Opens the pages on which a photo or clip is fitted to its slot. */

import type { CropInfo, CropInfoData } from '#app/pages/template/template_video/models/crop_info.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import type { MvAssetModel } from '#proto/gen/template_pb.js'

/** For a photo or clip of the picker. Gives the new crop; nothing where the user cancels. */
export const openCropOfPick = (cropInfo: CropInfo) =>
  appNavigator.pushWithObjects<CropInfo>('plumo://dock/crop', { cropInfo, needTransCode: false })

/**
 * For a slot of a template that is being made. Gives the new crop with the file that was made for
 * it, or what the user has picked instead, which is to be cropped next.
 */
export const openCropOfSlot = (
  cropInfo: CropInfo,
  mvAssetModel: MvAssetModel,
  selectIndex: number,
) =>
  appNavigator.pushWithObjects<CropInfoData>('plumo://dock/crop', {
    cropInfo,
    needTransCode: true,
    mvAssetModel,
    selectIndex,
  })
