/*
 * Writes a new speed into the chosen clips and has updateDataAfterSpeed adapt the rest of the
 * project; where no clip changes, the same project object comes back.
 */
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { updateDataAfterSpeed } from '#app/pages/video_editor/project/update_data.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Changes the speed of one clip, or of all. */
export function changeSpeed(
  project: VideoProjectWrapper,
  clipId: bigint | 'all',
  speed: number,
): VideoProjectWrapper {
  const trackAssets = project.trackAssets.map((clip) =>
    clip.speed !== speed && (clipId === 'all' || assetIdOf(clip) === clipId)
      ? changed(clip, { speed })
      : clip,
  )
  // Untouched clips keep their identity in the map above, so an unknown id or a speed already set
  // ends here.
  if (trackAssets.every((clip, index) => clip === project.trackAssets[index])) return project
  return updateDataAfterSpeed(changed(project, { trackAssets }))
}
