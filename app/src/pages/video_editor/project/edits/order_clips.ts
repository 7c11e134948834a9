import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Sorts the clips by a list of ids. Clips that are not in the list go to the end. */
export function orderClips(
  project: VideoProjectWrapper,
  clipIds: readonly bigint[],
): VideoProjectWrapper {
  const places = new Map(clipIds.map((id, place) => [id, place]))
  const placeOf = (clip: (typeof project.trackAssets)[number]) =>
    places.get(assetIdOf(clip)) ?? clipIds.length
  const trackAssets = project.trackAssets.toSorted((a, b) => placeOf(a) - placeOf(b))
  if (trackAssets.every((clip, index) => clip === project.trackAssets[index])) return project
  return updateData(changed(project, { trackAssets }))
}
