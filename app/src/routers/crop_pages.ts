import type { CropInfo, CropInfoData } from '#app/pages/media/crop/crop_info.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import type { MvAssetModel } from '#proto/gen/template_pb.js'

/**
 * Lets the user crop what a slot of a template shows, or pick something else for it. Gives the new
 * crop with the file that was made for it; or, with `replaced`, the new pick, to be cropped next.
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
