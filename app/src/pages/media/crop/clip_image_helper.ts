/** Fits photos and clips into the slots of a template. Returns new slots. */

import { create } from '@bufbuild/protobuf'
import type { CropInfo, CropInfoData } from '#app/pages/media/crop/crop_info.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { changed } from '#proto/changed.ts'
import type { Media } from '#proto/gen/media_pb.js'
import {
  type MvReplaceableAsset,
  type MvReplaceFile,
  MvReplaceFileSchema,
} from '#proto/gen/template_pb.js'

/** Scales the photo so that it covers the slot. */
export function generateDefaultClipImage(
  slot: MvReplaceableAsset,
  photo: Media,
): MvReplaceableAsset {
  const scales = [slot.width / photo.width, slot.height / photo.height]
  // A photo from which a person will be cut out must be visible as a whole.
  const isWhole = slot.extraRequirement?.requireClipBody && deviceInfo().platform === 'android'
  const scale = 100 * (isWhole ? Math.min(...scales) : Math.max(...scales))
  return filled(slot, defaultFile(slot, photo, scale), 0)
}

/** Starts the clip at its first frame. It gets its scale later. */
export const generateDefaultClipVideo = (slot: MvReplaceableAsset, clip: Media) =>
  filled(slot, defaultFile(slot, clip, 0), 1)

/** Fills the slot with a finished crop. */
export const generateClip = (
  slot: MvReplaceableAsset,
  { cropInfoOrigin, cropInfoTransCode }: CropInfoData,
) =>
  changed(slot, {
    replaceFileOrigin: croppedFile(cropInfoOrigin),
    replaceFile: croppedFile(cropInfoTransCode),
    mediaType: cropInfoOrigin.type,
  })

const filled = (slot: MvReplaceableAsset, file: MvReplaceFile, mediaType: number) =>
  changed(slot, { replaceFile: file, replaceFileOrigin: file, mediaType })

function defaultFile(slot: MvReplaceableAsset, media: Media, scale: number): MvReplaceFile {
  const length = slot.visibleTime.reduce((sum, time) => sum + time.endTime - time.startTime, 0)
  return create(MvReplaceFileSchema, {
    path: media.path,
    media,
    transform: { positionX: 50, positionY: 50, scaleX: scale, scaleY: scale },
    clippedRange: { startTime: 0, endTime: length },
  })
}

function croppedFile(crop: CropInfo): MvReplaceFile {
  const { path, media, positionX, positionY, scaleX, scaleY, timeStamp, reqDuration } = crop
  return create(MvReplaceFileSchema, {
    path,
    ...(media && { media }),
    transform: { positionX, positionY, scaleX, scaleY },
    clippedRange: { startTime: timeStamp, endTime: timeStamp + reqDuration },
  })
}
