/** The actions for the slots of a template in the preview. */

import { underLoadingDialog } from '#app/components/dialog/widget_progress_dialog.tsx'
import {
  type CropInfo,
  cropInfoOfPhoto,
  cropInfoOfVideo,
  cropInfoText,
  withoutOwnFile,
} from '#app/pages/media/crop/crop_info.ts'
import type { PreviewBloc } from '#app/pages/template/template_video/pages/preview/preview_bloc.ts'
import {
  fillSlots,
  refillSlot,
  templateTimes,
} from '#app/pages/template/template_video/util/fill_slots.ts'
import { parseTemplateData } from '#app/pages/template/template_video/util/page_skip_util.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { openCropForSlot } from '#app/routers/crop_pages.ts'
import { openBatchReplacePicker } from '#app/routers/photo_pick_pages.ts'
import * as QLog from '#app/utils/q_log.ts'
import type { MvReplaceableAsset } from '#proto/gen/template_pb.js'

/** Opens the crop page for a slot. There the user may also replace the photo or clip. */
export const cropSlot = (bloc: PreviewBloc, place: number) =>
  bloc.whileAway('_clipPhoto', 'failed to edit photo', async () => {
    const { project } = bloc
    const model = project.model.value
    const slot = model.replaceableAssets[place]
    // A place outside the slots ends the action without a change.
    if (!slot) return
    let cropped = await openCropForSlot(cropInfoOf(slot), model, place)
    // After a replacement the crop page opens again with the new pick, until the user accepts a
    // crop or leaves without a result.
    while (cropped?.replaced) {
      cropped = await openCropForSlot(cropped.cropInfoOrigin, model, place)
    }
    if (!cropped) return
    QLog.i(`crop result: ${cropInfoText(cropped.cropInfoOrigin)}, index: ${place}`, 'PreviewPage')
    // In a template that replaces faces, this fills all slots anew from the one crop; otherwise
    // the other slots stay as they are.
    const replaceableAssets = refillSlot(model.replaceableAssets, place, cropped, model)
    project.change({ replaceableAssets })
  })

/**
 * What the picker is closed with: the filled slots and the length that follows from their number,
 * in seconds.
 */
interface PhotoMovieReplace {
  readonly replaceableAssets: MvReplaceableAsset[]
  readonly totalTime: number
}

/** Lets the user pick for all slots of a photo movie again, which may change its length. */
export const replaceAllSlots = (bloc: PreviewBloc) =>
  bloc.whileAway('_onAddClick', 'failed to add photo', async () => {
    const { project, player } = bloc
    const model = project.model.value
    // Remembered before the first wait, to tell afterwards whether the user is still on the same
    // page.
    const { top } = appNavigator
    const template = await underLoadingDialog(async () => {
      const parsed = await parseTemplateData(model)
      // The pages that follow need the engine's decoders.
      await player.close()
      return parsed
    })
    // A link may have opened another page meanwhile.
    if (!template || appNavigator.top !== top) return
    // The present contents of the slots, so that the picker opens with the earlier picks selected.
    const picks = model.replaceableAssets.map(cropInfoOf)
    const replaced = await openBatchReplacePicker<PhotoMovieReplace>(
      {
        parseMvDataResult: template,
        photoMv: model,
        templatePath: model.resDir,
        fromTemplate: true,
        pickedResult: picks.flatMap(({ media }) => media ?? []),
        cropInfoDataList: picks.map((crop) => withoutOwnFile(crop, false)),
      },
      async ({ cropInfoDataList }, closePicker) => {
        // Fills the slots of the parsed template, not those of the model. The model may hold fewer
        // after an earlier pick, and fillSlots throws when there are more picks than slots.
        const replaceableAssets = fillSlots(template.replaceableAssets, cropInfoDataList, model)
        // With five slots of two seconds and a closing part of three, three picks give a photo
        // movie of 6 + 3 = 9 seconds.
        const { totalTime } = templateTimes(template, replaceableAssets.length, model)
        closePicker({ replaceableAssets, totalTime })
      },
    )
    // Closing the picker without a result leaves the project untouched.
    if (!replaced) return
    const { replaceableAssets, totalTime } = replaced
    // Slots and times change in one step, so that listeners never see new slots with the old
    // length.
    project.change({ replaceableAssets, totalTime, realTime: totalTime })
  })

const cropInfoOf = (slot: MvReplaceableAsset): CropInfo =>
  slot.mediaType === 1 ? cropInfoOfVideo(slot) : cropInfoOfPhoto(slot)
