import { coverAfterCut } from '#app/pages/video_editor/project/cover_moment.ts'
import {
  assetIdOf,
  clipRangeOf,
  withBase,
  withClipRange,
} from '#app/pages/video_editor/project/project_element.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { getTransitionDuration } from '#proto/transition_overlap.ts'

/**
 * Cuts a clip in two, `offset` engine seconds from its start on the timeline. The first half gets
 * the new id, so that the selection, the preview and the transition stay with the second half. An
 * offset outside the clip changes nothing.
 */
export function cutClip(
  project: VideoProjectWrapper,
  clipId: bigint,
  offset: number,
  newId: bigint,
): VideoProjectWrapper {
  const index = project.trackAssets.findIndex((other) => assetIdOf(other) === clipId)
  const clip = project.trackAssets[index]
  if (!clip) return project
  const { startTime, duration } = clipRangeOf(clip)
  // The part of the clip that the transition before it shows belongs to the first half.
  const length = offset + getTransitionDuration(project.trackAssets[index - 1]?.transitionParam)
  if (!(offset > 0 && length < duration)) return project
  const first = withClipRange(
    withBase(changed(clip, { transitionParam: undefined }), { assetId: newId }),
    { duration: length },
  )
  const second = withClipRange(clip, {
    startTime: startTime + length,
    duration: duration - length,
  })
  const trackAssets = project.trackAssets.flatMap((other) =>
    other === clip ? [first, second] : [other],
  )
  const coverModel = coverAfterCut(project.coverModel, { clipId, newId, end: startTime + length })
  return updateData(changed(project, { trackAssets, coverModel }))
}
