/*
 * Looks an id up across three lists and filters it out of each, so callers need not say which kind
 * of element they mean.
 */
import {
  assetIdOf,
  findById,
  type ProjectElement,
} from '#app/pages/video_editor/project/project_element.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Removes a sound, a subtitle or an effect. Returns the same project if it has no such element. */
export function deleteElement(project: VideoProjectWrapper, id: bigint): VideoProjectWrapper {
  const { audioAssets, subtitleAssets, videoEffects } = project
  // `filter` makes new arrays even if nothing matches, so without this check an unknown id would
  // give a new project object and look like a change.
  if (!findById<ProjectElement>([...audioAssets, ...subtitleAssets, ...videoEffects], id))
    return project
  const without = <Element extends ProjectElement>(elements: readonly Element[]) =>
    elements.filter((element) => assetIdOf(element) !== id)
  return updateData(
    changed(project, {
      audioAssets: without(audioAssets),
      subtitleAssets: without(subtitleAssets),
      videoEffects: without(videoEffects),
    }),
  )
}
