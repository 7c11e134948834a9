/** Fills the slots of a template with the user's picks. */

import { generateClip } from '#app/pages/media/crop/clip_image_helper.ts'
import type { CropInfoData } from '#app/pages/media/crop/crop_info.ts'
import { isFaceReplace, isPhotoMovie, type PhotoMv } from '#app/pages/media/pick_model.ts'
import { changed } from '#proto/changed.ts'
import type { MvReplaceableAsset } from '#proto/gen/template_pb.js'
import type { ParseMvDataResult } from '#proto/gen/template_preview_pb.js'

type Slots = readonly MvReplaceableAsset[]

/** Returns the filled slots: one for each pick or, with a face, all of them. */
export function fillSlots(
  slots: Slots,
  crops: readonly CropInfoData[],
  mv: Pick<PhotoMv, 'features'>,
): MvReplaceableAsset[] {
  const [face] = crops
  if (isFaceReplace(mv)) return face ? fillWithFace(slots, face) : []
  return crops.map((crop, place) => fill(slots, place, crop))
}

/** Returns all slots, one of them with a new crop or another picture. */
export const refillSlot = (
  slots: Slots,
  place: number,
  crop: CropInfoData,
  mv: Pick<PhotoMv, 'features'>,
): MvReplaceableAsset[] =>
  isFaceReplace(mv) ? fillWithFace(slots, crop) : slots.with(place, fill(slots, place, crop))

/** Uses the pictures that the phone has made by putting the face into each slot. */
function fillWithFace(slots: Slots, crop: CropInfoData): MvReplaceableAsset[] {
  const faces = crop.cropInfoTransCode.mvFeature?.faceReplace?.faceReplacePaths ?? []
  if (faces.length === 0) throw new Error('the phone has made no pictures with the face')
  return faces.map((faceReplacePath, place) => {
    const slot = fill(slots, place, crop)
    return slot.replaceFile
      ? changed(slot, { replaceFile: changed(slot.replaceFile, { faceReplacePath }) })
      : slot
  })
}

function fill(slots: Slots, place: number, crop: CropInfoData): MvReplaceableAsset {
  const slot = slots[place]
  if (!slot) throw new RangeError('there are more pictures than slots')
  return generateClip(slot, crop)
}

/**
 * The times in seconds. A photo movie ends before its first empty slot, and keeps its closing part.
 */
export function templateTimes(
  { replaceableAssets: slots, totalTime }: ParseMvDataResult,
  filledCount: number,
  mv: Pick<PhotoMv, 'type' | 'overlapTimeOfTail'>,
) {
  if (!isPhotoMovie(mv)) return { totalTime, tailDuration: 0 }
  const tailStart = slots.at(-1)?.visibleTime.at(-1)?.endTime ?? totalTime
  const end = slots[filledCount]?.visibleTime[0]?.startTime ?? tailStart
  const tailLength = totalTime - tailStart
  return { totalTime: end + tailLength, tailDuration: tailLength + mv.overlapTimeOfTail }
}
