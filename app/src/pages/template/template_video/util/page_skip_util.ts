/** Leads the user from a downloaded template through the picker to the preview. */

import { create } from '@bufbuild/protobuf'
import { underLoadingDialog } from '#app/components/dialog/widget_progress_dialog.tsx'
import { mvPreviewChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { produceReportEvent } from '#app/logger/produce_report/produce_report_util.ts'
import * as ReportMvEdit from '#app/logger/produce_report/report_mv_edit.ts'
import type { MvInfo } from '#app/model/mv_info.ts'
import type { CropInfoData } from '#app/pages/media/crop/crop_info.ts'
import { TabMode } from '#app/pages/media/photo_pick_options.ts'
import {
  getPhotoPickTabMode,
  isFaceReplace,
  isPhotoMovie,
  type PhotoMv,
} from '#app/pages/media/pick_model.ts'
import { holdMadeFiles } from '#app/pages/media/transcode/made_files.ts'
import { fillSlots, templateTimes } from '#app/pages/template/template_video/util/fill_slots.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { openTemplatePicker, type TakeOverPicks } from '#app/routers/photo_pick_pages.ts'
import { openTemplatePreview } from '#app/routers/template_pages.ts'
import { changed } from '#proto/changed.ts'
import {
  FeatureSchema,
  type MvAssetModel,
  MvAssetModelSchema,
  MvFeatureSchema,
} from '#proto/gen/template_pb.js'
import type { ParseMvDataResult } from '#proto/gen/template_preview_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Opens the picker, and resolves when it has closed. Tells the user if the template is unreadable.
 */
export async function gotoPhotoPick(templatePath: string, mvInfo: MvInfo): Promise<void> {
  // The event is reported before the template is read, so it also counts uses that end with an
  // unreadable template or another page on top.
  const { id, type, features, timeOfUserPictures } = mvInfo
  produceReportEvent('mv_detail_use', { mv_id: id, mv_type: type })
  // Both times start at 0 and each feature is rebuilt as a message, with an empty name where the
  // template gives none.
  const photoMv: PhotoMv = {
    templateId: id,
    type,
    resDir: templatePath,
    timeOfCover: 0,
    timeOfUserPictures,
    overlapTimeOfTail: 0,
    features: features.map(({ name }) => create(FeatureSchema, { name: name ?? '' })),
  }
  // The top page is remembered before the wait. Read afterwards, it would only be compared with
  // itself, and the picker could open over a page that the user has since moved to.
  const { top } = appNavigator
  const template = await underLoadingDialog(() => parseTemplateData(photoMv))
  // A link may have opened another page meanwhile.
  if (!template || appNavigator.top !== top) return
  // The picker gets the parsed template and photoMv here, and gotoPreview takes both back out of
  // the picks. The close event below waits for this promise.
  await openTemplatePicker(
    { parseMvDataResult: template, photoMv, templatePath, fromTemplate: true },
    // Photo movies of either kind can begin with clips, too.
    isPhotoMovie(photoMv) ? TabMode.MIX : getPhotoPickTabMode(type),
    gotoPreview,
  )
  Logger.addClickEventLog(LogConstant.kActionClickProductPhotoClose)
}

/** Reads the slots. The first one of a face template makes the phone fill all of them. */
export async function parseTemplateData(photoMv: PhotoMv): Promise<ParseMvDataResult> {
  // A template without slots, or one that replaces no faces, is returned as it was parsed. With
  // three slots, faceReplaceNum is 3 although only slot 0 carries the feature. The copy made by
  // `with` leaves the parsed list unchanged, and index 0 exists because `first` was checked.
  const { resDir } = photoMv
  const template = await mvPreviewChannelApi.parseMvData({ resDir })
  const { replaceableAssets: slots } = template
  const [first] = slots
  if (!first || !isFaceReplace(photoMv)) return template
  const faceReplace = { faceModelPath: resDir, faceReplaceNum: slots.length }
  const mvFeature = create(MvFeatureSchema, { faceReplace })
  return changed(template, { replaceableAssets: slots.with(0, changed(first, { mvFeature })) })
}

/** Replaces the picker by the preview. */
const gotoPreview: TakeOverPicks = async (picked, closePicker) => {
  // The model is built before the files are held, so a failure while filling the slots leaves no
  // hold behind.
  const { parseMvDataResult: template, photoMv, cropInfoDataList } = picked
  if (!template || !photoMv) throw new Error('there is no template to fill')
  const model = filledTemplate(template, photoMv, cropInfoDataList)
  const release = await holdMadeFiles()
  // Awaiting the preview would keep the picker open until the preview's promise settles. The hold
  // on the files ends at that point too, whether the preview succeeds or fails.
  unawaited(openTemplatePreview(model).finally(release), 'showing a template')
  closePicker()
  ReportMvEdit.reportMvGenerateProcess('mv_preview')
}

function filledTemplate(
  template: ParseMvDataResult,
  photoMv: PhotoMv,
  crops: readonly CropInfoData[],
): MvAssetModel {
  // The slots are filled first because the times depend on how many there are.
  const replaceableAssets = fillSlots(template.replaceableAssets, crops, photoMv)
  const { totalTime, tailDuration } = templateTimes(template, replaceableAssets.length, photoMv)
  // Fields after the spread win over those of photoMv, and the two lists are copied so that the
  // message does not share them. The film length that newTemplateProject reads, realTime, starts
  // out equal to totalTime.
  return create(MvAssetModelSchema, {
    ...photoMv,
    timeOfUserPictures: [...photoMv.timeOfUserPictures],
    features: [...photoMv.features],
    replaceableAssets,
    totalTime,
    realTime: totalTime,
    tailDuration,
    unReplaceableFaceAssets: template.unReplaceableFaceAssets,
    width: template.width,
    height: template.height,
  })
}
