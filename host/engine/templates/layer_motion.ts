/** The animation of a layer: interpolates position, scale and rotation between key frames. */

import type { AssetTransform } from '#proto/gen/engine/basics_pb.js'
import { AnimationTiming, type SubAssetAnimationKeyFrame } from '#proto/gen/engine/overlays_pb.js'
import type { Size } from '#proto/size.ts'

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
export function layerMotion(
  keyFrames: readonly SubAssetAnimationKeyFrame[],
  progress: number,
  layer: Size,
): Motion {
  const [first, second = first] = keyFrames
  const from = motionOf(first?.assetTransformation, layer)
  const to = motionOf(second?.assetTransformation, layer)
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

/** A scale of 0 stands for an unset transform. */
function motionOf(transform: AssetTransform | undefined, layer: Size): Motion {
  if (!transform?.scaleX || !transform.scaleY) return atRest
  const least = coveringScale(layer, transform.rotate)
  return {
    moveX: (transform.positionX - 50) / 100,
    moveY: (transform.positionY - 50) / 100,
    scaleX: Math.max(transform.scaleX / 100, least),
    scaleY: Math.max(transform.scaleY / 100, least),
    rotation: transform.rotate,
  }
}

/**
 * The scale at which a rotated picture still covers the corners of its layer; 0 without a rotation.
 */
function coveringScale({ width, height }: Size, rotation: number): number {
  if (rotation === 0) return 0
  const angle = (rotation * Math.PI) / 180
  const slimness = Math.max(width / height, height / width)
  return Math.abs(Math.cos(angle)) + slimness * Math.abs(Math.sin(angle))
}

/** Easing: slow at both ends (ease in and out). */
const softly = (share: number) =>
  share < 0.5 ? 2 * share ** 2 : 1 - 2 * (1 - Math.min(1, share)) ** 2
