/**
 * The animation of a layer: interpolates position, scale, rotation and opacity between key frames.
 */

import type { AssetTransform } from '#proto/gen/engine/basics_pb.js'
import { AnimationTiming, type SubAssetAnimationKeyFrame } from '#proto/gen/engine/overlays_pb.js'

export interface Motion {
  /** As shares of its own size. */
  readonly moveX: number
  readonly moveY: number
  readonly scaleX: number
  readonly scaleY: number
  /** Degrees clockwise. */
  readonly rotation: number
}

const atRest: Motion = { moveX: 0, moveY: 0, scaleX: 1, scaleY: 1, rotation: 0 }

/** `progress` goes from 0 to 1: from the first key frame to the second, if there are two. */
export function layerMotion(keyFrames: readonly SubAssetAnimationKeyFrame[], progress: number) {
  const [first, second = first] = keyFrames
  const [from, to] = [motionOf(first?.assetTransformation), motionOf(second?.assetTransformation)]
  const isSoft = second?.timing === AnimationTiming.TIMING_EASE_IN_OUT_QUAD
  const share = isSoft ? softly(progress) : progress
  const between = (name: keyof Motion) => from[name] + (to[name] - from[name]) * share
  return {
    moveX: between('moveX'),
    moveY: between('moveY'),
    scaleX: between('scaleX'),
    scaleY: between('scaleY'),
    rotation: between('rotation'),
  }
}

/** Without a scale nobody has set a motion. An opacity of 0 says nothing either. */
function motionOf(transform: AssetTransform | undefined): Motion {
  if (!transform?.scaleX || !transform.scaleY) return atRest
  return {
    moveX: (transform.positionX - 50) / 100,
    moveY: (transform.positionY - 50) / 100,
    scaleX: transform.scaleX / 100,
    scaleY: transform.scaleY / 100,
    rotation: transform.rotate,
  }
}

/** Easing: slow at both ends (ease in and out). */
const softly = (share: number) =>
  share < 0.5 ? 2 * share ** 2 : 1 - 2 * (1 - Math.min(1, share)) ** 2
