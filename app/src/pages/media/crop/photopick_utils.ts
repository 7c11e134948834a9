/** The crop with which a newly picked photo or clip fills a slot of a template. */

import {
  generateDefaultClipImage,
  generateDefaultClipVideo,
} from '#app/pages/media/crop/clip_image_helper.ts'
import { type CropInfo, cropInfoOfPhoto, cropInfoOfVideo } from '#app/pages/media/crop/crop_info.ts'
import type { Media } from '#proto/gen/media_pb.js'
import type { MvReplaceableAsset } from '#proto/gen/template_pb.js'

export async function buildCropInfo(
  slot: MvReplaceableAsset,
  { path, type, duration }: Media,
): Promise<CropInfo> {
  if (type !== 1) return cropInfoOfPhoto(await generateDefaultClipImage(slot, path))
  const cropInfo = cropInfoOfVideo(generateDefaultClipVideo(slot, path))
  if (!slot.timeAdapt) return cropInfo
  // The slot takes all of a long clip. A short one is repeated until it fills the slot.
  return { ...cropInfo, reqDuration: Math.max(cropInfo.reqDuration, Number(duration) / 1000) }
}
