/** How the photos of a photo movie move while they are seen. */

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

/** Each from its first place to its last one. */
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
 * `subject` names what moves: it moves alike whenever the film is made anew, so that neither another
 * crop nor a change of other photos gives it another motion.
 */
export function movingKeyFrames(duration: number, subject: string): KeyFrame[] {
  const [from, to] = motions[numberOf(subject) % motions.length] ?? [{}, {}]
  return [
    { duration, assetTransform: from, timing: AnimationTiming.TIMING_LINEAR },
    { duration, assetTransform: to, timing: AnimationTiming.TIMING_EASE_IN_OUT_QUAD },
  ]
}

/** An opacity of 0 says nothing in a template. */
export const restingKeyFrames = (duration: number): KeyFrame[] => [
  {
    duration,
    assetTransform: { anchorX: 50, anchorY: 50, ...at(50, 50, 100, 0), opacity: 0 },
  },
]

const numberOf = (text: string) =>
  Array.from(text).reduce((sum, sign) => (sum * 31 + (sign.codePointAt(0) ?? 0)) % 1_000_003, 7)
