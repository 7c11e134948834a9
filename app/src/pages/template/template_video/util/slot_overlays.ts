/** The overlays of a template: one for each time at which one of its layers is visible. */

import type { MessageInitShape } from '@bufbuild/protobuf'
import { isPhotoMovie } from '#app/pages/media/pick_model.ts'
import {
  movingKeyFrames,
  restingKeyFrames,
} from '#app/pages/template/template_video/util/slot_motion.ts'
import { getRandomID } from '#packages/bq_video_render/index.ts'
import { AnimatedSubAssetRenderType } from '#proto/gen/engine/overlays_pb.js'
import type { PMVideoAnimatedSubAssetModelSchema } from '#proto/gen/saved_overlays_pb.js'
import type {
  MvAssetModel,
  MvReplaceableAsset,
  MvTime,
  MvTransform,
} from '#proto/gen/template_pb.js'

type Overlay = MessageInitShape<typeof PMVideoAnimatedSubAssetModelSchema>

export function slotOverlays(model: MvAssetModel): Overlay[] {
  const { replaceableAssets: slots, unReplaceableFaceAssets: ownLayers } = model
  const moves = (slot: MvReplaceableAsset) => isPhotoMovie(model) && slot.mediaType !== 1
  return [
    ...slots.flatMap((slot) => overlaysOf(slot, slots, model, moves(slot))),
    ...ownLayers.flatMap((layer) => overlaysOf(layer, ownLayers, model, false)),
  ]
}

/** Slots that share a layer all show the picture of the first one, at its times. */
function overlaysOf(
  slot: MvReplaceableAsset,
  slots: readonly MvReplaceableAsset[],
  model: MvAssetModel,
  moves: boolean,
): Overlay[] {
  const filled = slot.refId && slots.find(({ refId }) => refId === slot.refId)
  if (!filled) return []
  const path = fileIn(filled, model)
  const { transform, clippedRange } = filled.replaceFile ?? {}
  return slot.visibleTime.flatMap((time, index) => {
    const shownAt = filled.visibleTime[index]
    if (!shownAt) return []
    const keyFrames = moves
      ? movingKeyFrames(lengthOf(time), `${slot.refId} ${filled.replaceFileOrigin?.path || path}`)
      : restingKeyFrames(lengthOf(time))
    return {
      base: {
        assetId: getRandomID(),
        path,
        displayRange: rangeOf(shownAt),
        clipRange: clippedRange && restOf(clippedRange, seenBefore(filled, index)),
      },
      keyFrames,
      externalAssetId: filled.refId,
      outputWidth: filled.width,
      outputHeight: filled.height,
      renderType: AnimatedSubAssetRenderType.ANIMATED_RENDER_TYPE_EXTERNAL_CALLBACK,
      cropOptions: transform && {
        width: slot.width,
        height: slot.height,
        transform: placeOf(transform),
      },
    }
  })
}

type Span = Pick<MvTime, 'startTime' | 'endTime'>

export const lengthOf = ({ startTime, endTime }: Span) => endTime - startTime

const rangeOf = (span: Span) => ({ startTime: span.startTime, duration: lengthOf(span) })

/** The seconds for which the slot was visible before the time with that index, or in all. */
export const seenBefore = ({ visibleTime }: MvReplaceableAsset, index?: number) =>
  visibleTime.slice(0, index).reduce((sum, time) => sum + lengthOf(time), 0)

/** The rest of a clip after `seen` seconds. A clip that has been used up starts again. */
function restOf(clip: Span, seen: number) {
  const length = lengthOf(clip)
  const start = seen < length ? seen : 0
  return { startTime: clip.startTime + start, duration: length - start }
}

const placeOf = ({ positionX, positionY, scaleX, scaleY }: MvTransform) => ({
  positionX,
  positionY,
  scaleX,
  scaleY,
})

/** The user's picture, or else the text drawn for the layer, or the template's own picture. */
function fileIn({ replaceFile, refId, originFile }: MvReplaceableAsset, model: MvAssetModel) {
  const drawn = model.editableTexts.find(({ assetId, imagePath }) => assetId === refId && imagePath)
  return replaceFile?.faceReplacePath || replaceFile?.path || drawn?.imagePath || originFile
}
