/** The crop with which a picked photo or clip fills a slot of a template. */

import {
  generateDefaultClipImage,
  generateDefaultClipVideo,
} from '#app/pages/media/crop/clip_image_helper.ts'
import { type CropInfo, cropInfoOfPhoto, cropInfoOfVideo } from '#app/pages/media/crop/crop_info.ts'
import { isAlike } from '#app/pages/media/media_file.ts'
import type { Media } from '#proto/gen/media_pb.js'
import type { MvReplaceableAsset } from '#proto/gen/template_pb.js'

/** The crop that the user has chosen, as long as it fits the slot and the media; else a new one. */
export function buildCropInfo(slot: MvReplaceableAsset, media: Media, chosen?: CropInfo): CropInfo {
  const usual = usualCrop(slot, media)
  const fits =
    chosen?.media &&
    isAlike(chosen.media, media) &&
    chosen.reqWidth === usual.reqWidth &&
    chosen.reqHeight === usual.reqHeight &&
    (slot.timeAdapt || Math.abs(chosen.reqDuration - usual.reqDuration) < 0.001)
  if (!fits) return usual
  const { requireFace, requireClipBody, mvFeature } = usual
  return { ...chosen, media, requireFace, requireClipBody, mvFeature }
}

function usualCrop(slot: MvReplaceableAsset, media: Media): CropInfo {
  if (media.type !== 1) return cropInfoOfPhoto(generateDefaultClipImage(slot, media))
  const cropInfo = cropInfoOfVideo(generateDefaultClipVideo(slot, media))
  if (!slot.timeAdapt) return cropInfo
  // The slot takes all of a long clip. A short one is repeated until it fills the slot.
  return { ...cropInfo, reqDuration: Math.max(cropInfo.reqDuration, Number(media.duration) / 1000) }
}
