import { insertClips } from '#app/pages/video_editor/project/edits/insert_clips.ts'
import { findById, withBase } from '#app/pages/video_editor/project/project_element.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Inserts a copy of a clip, with the new id, after it. */
export function copyClip(
  project: VideoProjectWrapper,
  clipId: bigint,
  newId: bigint,
): VideoProjectWrapper {
  const clip = findById(project.trackAssets, clipId)
  return clip ? insertClips(project, [withBase(clip, { assetId: newId })], clipId) : project
}
