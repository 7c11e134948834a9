import {
  clipRangeOf,
  findById,
  withBase,
  withClipRange,
} from '#app/pages/video_editor/models/project_element.ts'
import { updateData } from '#app/pages/video_editor/utils/update_data.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/**
 * Cuts a clip in two, `offset` engine seconds from its start; the second half gets the new id and
 * keeps the transition. Nothing is cut outside the clip.
 */
export function cutClip(
  project: VideoProjectWrapper,
  clipId: bigint,
  offset: number,
  newId: bigint,
): VideoProjectWrapper {
  const clip = findById(project.trackAssets, clipId)
  if (!clip) return project
  const { startTime, duration } = clipRangeOf(clip)
  if (!(offset > 0 && offset < duration)) return project
  const first = withClipRange(changed(clip, { transitionParam: undefined }), { duration: offset })
  const second = withClipRange(withBase(clip, { assetId: newId }), {
    startTime: startTime + offset,
    duration: duration - offset,
  })
  const trackAssets = project.trackAssets.flatMap((other) =>
    other === clip ? [first, second] : [other],
  )
  return updateData(changed(project, { trackAssets }))
}
