import type { CropInfo, CropInfoData } from '#app/pages/media/crop/crop_info.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import type { MvAssetModel } from '#proto/gen/template_pb.js'

/**
 * Lets the user crop the picture of a template's slot, or replace it. Resolves with the new crop
 * and the file made for it or, with `replaced`, with the new pick, which is still to be cropped.
 */
export const openCropForSlot = (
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
