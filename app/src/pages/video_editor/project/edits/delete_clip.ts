/*
 * Takes one clip off the track and has updateData bring the rest of the project in line with what
 * is left; an unknown id gives back the same project object.
 */
import { findById } from '#app/pages/video_editor/project/project_element.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

export function deleteClip(project: VideoProjectWrapper, clipId: bigint): VideoProjectWrapper {
  const clip = findById(project.trackAssets, clipId)
  if (!clip) return project
  const trackAssets = project.trackAssets.filter((other) => other !== clip)
  return updateData(changed(project, { trackAssets }))
}
