/*
 * Tells whether an edit matters to the cover, by reducing both projects to the values that the
 * picture depends on and comparing these. The cover time selects a clip, which in turn gives the
 * file, the look and a possible transition. `followCover` and `renewCover` skip the drawing when
 * the results are equal.
 */
import { coverTimeOf, fileTimeAtStart } from '#app/pages/video_editor/project/cover_moment.ts'
import { displayRangeOf } from '#app/pages/video_editor/project/project_element.ts'
import { clipIndexAt } from '#app/pages/video_editor/project/timeline_lookups.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { isSameMessage } from '#proto/same_message.ts'
import { getTransitionDuration } from '#proto/transition_overlap.ts'

/** Whether two states of a project have the same cover, apart from its format. */
export const showSameCover = (one: VideoProjectWrapper, other: VideoProjectWrapper): boolean =>
  isSameMessage(contentOf(one), contentOf(other))

/** The parts of a project that its cover depends on. */
function contentOf(project: VideoProjectWrapper) {
  const { trackAssets: clips, videoEditorProject: film, coverModel } = project
  const seconds = coverTimeOf(project)
  const index = clipIndexAt(clips, seconds)
  const clip = clips[index]
  const { startTime, duration } = clip ? displayRangeOf(clip) : { startTime: 0, duration: 0 }
  const overlap = getTransitionDuration(clip?.transitionParam)
  // The transition covers the end of the clip. With a start of 4, a duration of 3 and an overlap
  // of 1, times after 6 lie in it, but 6 itself does not. Within it the next clip is visible too,
  // so its look counts as well.
  const isInTransition = seconds > startTime + duration - overlap

  // Takes an index into `clips` and uses it for the film's assets, so both lists must have the
  // same order. An index without an asset gives a look whose fields are all undefined.
  const lookOf = (shown: number) => {
    const look = film?.trackAssets[shown]
    return {
      file: look?.assetPath,
      isReversed: look?.isReversed,
      turn: look?.rotationDeg,
      place: look?.assetTransform,
      filter: look?.colorFilter,
    }
  }
  const hasEffects = Boolean(film?.ae2Effects?.params.length)
  // The file time stays the same when a clip and the cover time move together: a file time of 10
  // at the start, a cover time of 5 and a clip start of 4 give 11, as do 10, 8 and 7. With
  // effects, the time in the film counts too, so the same move then makes a difference.
  return {
    fileTime: fileTimeAtStart(clips, index) + seconds - startTime,
    clip: lookOf(index),
    transition: isInTransition
      ? { type: clip?.transitionParam?.type, next: lookOf(index + 1) }
      : undefined,
    effects: hasEffects ? { seconds, film: film?.ae2Effects } : undefined,
    title: coverModel?.coverModelList[0],
  }
}
