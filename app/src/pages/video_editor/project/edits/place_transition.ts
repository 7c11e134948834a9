/**
 * Transitions by their positions in a project: 0 is before the first clip, each further one after a
 * clip.
 */

import { create } from '@bufbuild/protobuf'
import { clipRangeOf, displayRangeOf } from '#app/pages/video_editor/project/project_element.ts'
import { outlastsOverlap } from '#app/pages/video_editor/project/transition_rules.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import { changed } from '#proto/changed.ts'
import {
  type TransitionParam,
  TransitionParamSchema,
  type VideoTransitionType,
} from '#proto/gen/engine/clip_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import {
  getTransitionDuration,
  headerTailerType,
  kTransitionOverlap,
} from '#proto/transition_overlap.ts'

/**
 * The answers of canAddTransition: it fits, it needs a clip on both sides but stands at an end, or
 * a clip beside it is too short.
 */
export enum TransitionUtilsResult {
  Allowed,
  HeaderTailer,
  Duration,
}

/**
 * The transition before the first clip is stored in the project itself, each other one in the clip
 * in front of it. A position past the end gives undefined.
 */
export const transitionAtIndex = (
  position: number,
  { transitionParam, trackAssets }: VideoProjectWrapper,
): TransitionParam | undefined =>
  position === 0 ? transitionParam : trackAssets[position - 1]?.transitionParam

export const isHeaderOrTailer = (position: number, { trackAssets }: VideoProjectWrapper): boolean =>
  position === 0 || position === trackAssets.length

function canAddTransition(
  position: number,
  project: VideoProjectWrapper,
  type: VideoTransitionType,
): TransitionUtilsResult {
  // These types need no second clip, so neither the position nor any length is checked.
  if (headerTailerType.has(type)) return TransitionUtilsResult.Allowed
  if (isHeaderOrTailer(position, project)) return TransitionUtilsResult.HeaderTailer
  // Position 2 takes the clips with indexes 1 and 2.
  const [before, after] = project.trackAssets.slice(position - 1, position + 1)
  if (!before || !after) throw new RangeError(`there is no place ${position} for a transition`)
  // The clip behind may also lend its end to the next transition: with 1.2 s of content and 0.7 s
  // lent, 0.5 s would be left, too little for this one. Its content length is used because its
  // display range may already be shortened by a transition at this position.
  const lengthAfter = clipRangeOf(after).duration - getTransitionDuration(after.transitionParam)
  return outlastsOverlap(displayRangeOf(before).duration) && outlastsOverlap(lengthAfter)
    ? TransitionUtilsResult.Allowed
    : TransitionUtilsResult.Duration
}

/** Returns the same project if the transition does not fit, or is already there. */
export function placeTransition(
  project: VideoProjectWrapper,
  position: number,
  type: VideoTransitionType,
): { readonly project: VideoProjectWrapper; readonly result: TransitionUtilsResult } {
  // A missing transition counts as type 0.
  const isIn = (some: VideoProjectWrapper) =>
    (transitionAtIndex(position, some)?.type ?? 0) === type
  const result = canAddTransition(position, project, type)
  if (result !== TransitionUtilsResult.Allowed || isIn(project)) return { project, result }
  // Every transition placed here gets the same duration.
  const transitionParam = create(TransitionParamSchema, { type, duration: kTransitionOverlap })
  // At position 0 no index matches, and this list goes unused.
  const trackAssets = project.trackAssets.map((clip, index) =>
    index === position - 1 ? changed(clip, { transitionParam }) : clip,
  )
  // updateData may take the transition out again, so the result is looked up in `placed` and not
  // assumed.
  const placed = updateData(
    changed(project, position === 0 ? { transitionParam } : { trackAssets }),
  )
  // The rules above allow fast clips that are too short at the ends of the project.
  return isIn(placed)
    ? { project: placed, result }
    : { project, result: TransitionUtilsResult.Duration }
}
