/**
 * How long transitions show both of their clips. The app lays the timeline out by it and the engine
 * draws by it: with two answers, all later clips would be shifted.
 */

import { type TransitionParam, VideoTransitionType } from '#proto/gen/engine/clip_pb.js'

/** Seconds of engine time; stored transitions may name another length, which only fades have. */
export const kTransitionOverlap = 0.7

/** Transitions that show one clip after the other; only these fit the head and the tail. */
export const headerTailerType: ReadonlySet<VideoTransitionType> = new Set([
  VideoTransitionType.NONE,
  VideoTransitionType.FADE_BLACK,
  VideoTransitionType.FADE_WHITE,
])

/** Seconds of engine time by which the transition shortens the project. */
export const getTransitionDuration = (transition: TransitionParam | undefined): number =>
  headerTailerType.has(transition?.type ?? VideoTransitionType.NONE) ? 0 : kTransitionOverlap
