/** The animations of photos in a photo movie. */

import type { MessageInitShape } from '@bufbuild/protobuf'
import type { AssetTransformSchema } from '#proto/gen/engine/basics_pb.js'
import { AnimationTiming } from '#proto/gen/engine/overlays_pb.js'
import type { PMVideoSubAssetAnimationKeyFrameSchema } from '#proto/gen/saved_overlays_pb.js'

type Transform = MessageInitShape<typeof AssetTransformSchema>
type KeyFrame = MessageInitShape<typeof PMVideoSubAssetAnimationKeyFrameSchema>

const at = (positionX: number, positionY: number, scale: number, rotate?: number): Transform => ({
  positionX,
  positionY,
  scaleX: scale,
  scaleY: scale,
  ...(rotate !== undefined && { rotate }),
})

/** The first and the last position of each animation. */
const motions: readonly (readonly [from: Transform, to: Transform])[] = [
  [at(45, 50, 110), at(55, 50, 110)],
  [at(55, 50, 110), at(55, 50, 110)],
  [at(50, 45, 110), at(50, 55, 110)],
  [at(50, 55, 110), at(50, 45, 110)],
  [at(50, 50, 100), at(50, 50, 120)],
  [at(50, 50, 110), at(50, 50, 100)],
  [at(50, 50, 120, 10), at(50, 50, 120, -10)],
  [{}, {}],
]

/**
 * Chooses an animation by `subject`, the name of the photo and its slot: it stays the same when the
 * film is made again with other crops or other photos beside it.
 */
export function movingKeyFrames(duration: number, subject: string): KeyFrame[] {
  const [from, to] = motions[numberOf(subject) % motions.length] ?? [{}, {}]
  return [
    { duration, assetTransform: from, timing: AnimationTiming.TIMING_LINEAR },
    { duration, assetTransform: to, timing: AnimationTiming.TIMING_EASE_IN_OUT_QUAD },
  ]
}

/** An opacity of 0 means "not set" in a template. */
export const restingKeyFrames = (duration: number): KeyFrame[] => [
  {
    duration,
    assetTransform: { anchorX: 50, anchorY: 50, ...at(50, 50, 100, 0), opacity: 0 },
  },
]

const numberOf = (text: string) =>
  Array.from(text).reduce((sum, sign) => (sum * 31 + (sign.codePointAt(0) ?? 0)) % 1_000_003, 7)
