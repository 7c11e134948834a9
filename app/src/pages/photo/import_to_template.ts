import * as ReportMvEdit from '#app/logger/produce_report/report_mv_edit.ts'
import type { CropInfo } from '#app/pages/media/crop/crop_info.ts'
import { buildCropInfo } from '#app/pages/media/crop/photopick_utils.ts'
import { transCodeWithDialogs } from '#app/pages/media/transcode/trans_code_widget.ts'
import type { PhotoPickBloc } from '#app/pages/photo/photo_pick_bloc.ts'
import type { PhotoItem } from '#app/pages/photo/picked/picked_items.ts'
import type { TakeOverPicks } from '#app/routers/photo_pick_pages.ts'
import type { MvReplaceableAsset } from '#proto/gen/template_pb.js'
import { TransCodeType } from '#proto/gen/transcode_pb.js'

/** Makes a file of each pick for its slot, and hands the files over to the template. */
export async function importToTemplate(
  bloc: PhotoPickBloc,
  takeOver: TakeOverPicks<unknown>,
  closePicker: (result: unknown) => void,
): Promise<void> {
  if (!bloc.canImport) return
  const { picked, slots, settings } = bloc
  // Items move up, since slots of a photo movie may have stayed empty between others.
  const items = picked.kept
  const crops = await Promise.all(items.map((item, place) => cropFor(item, slots[place])))
  if (!bloc.isInFront()) return
  const made = await transCodeWithDialogs(crops, {
    type: TransCodeType.TEMPLATE,
    onError: (failures) => bloc.markFailures(items, failures),
  })
  // A link may have opened another page meanwhile. The picks stay for another try.
  if (made.state !== 'success' || !bloc.isInFront()) return
  ReportMvEdit.reportMvGenerateProcess('transcode_suceess')
  const model = {
    fromTemplate: true,
    ...settings.pickModel,
    pickedResult: items.map(({ media }) => media),
    cropInfoDataList: made.transCodeInfoList.map((cropInfoTransCode, place) => ({
      cropInfoOrigin: crops[place] ?? cropInfoTransCode,
      cropInfoTransCode,
      replaced: false,
    })),
  }
  await takeOver(model, closePicker)
}

/** The user's own crop if it was made for this slot, else a new one. */
async function cropFor(
  { media, cropInfo: chosen }: PhotoItem,
  slot: MvReplaceableAsset | undefined,
): Promise<CropInfo> {
  if (!slot) throw new Error('there are more picks than slots')
  const usual = await buildCropInfo(slot, media).catch((error) => {
    // The item is gone from the album. The transcoding tells that together with other failures.
    if (!chosen) throw error
    return chosen
  })
  const fits =
    chosen?.reqWidth === usual.reqWidth &&
    chosen.reqHeight === usual.reqHeight &&
    (slot.timeAdapt || Math.abs(chosen.reqDuration - usual.reqDuration) < 0.001)
  if (!fits) return usual
  const { requireFace, requireClipBody, mvFeature } = usual
  return { ...chosen, requireFace, requireClipBody, mvFeature }
}
