/*
 * Filters the sounds, subtitles and effects of a project by one id in a single pass, so callers
 * need not know which kind the id belongs to. An id that none of them has leaves their contents as
 * they were; the clips in `trackAssets` are not searched.
 */
import { assetIdOf, type ProjectElement } from '#app/pages/video_editor/models/project_element.ts'
import { updateData } from '#app/pages/video_editor/utils/update_data.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Removes a sound, a subtitle or an effect. */
export function deleteElement(project: VideoProjectWrapper, id: bigint): VideoProjectWrapper {
  const without = <Element extends ProjectElement>(elements: readonly Element[]) =>
    elements.filter((element) => assetIdOf(element) !== id)
  return updateData(
    changed(project, {
      audioAssets: without(project.audioAssets),
      subtitleAssets: without(project.subtitleAssets),
      videoEffects: without(project.videoEffects),
    }),
  )
}
