import {
  assetIdOf,
  findById,
  type ProjectElement,
} from '#app/pages/video_editor/models/project_element.ts'
import { updateData } from '#app/pages/video_editor/utils/update_data.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/**
 * Makes a sound, a subtitle or an effect what it was in an earlier project; where that had none, it
 * goes. Gives back the very same project where it is so already.
 */
export function restoreElement(
  project: VideoProjectWrapper,
  before: VideoProjectWrapper,
  id: bigint | undefined,
): VideoProjectWrapper {
  if (findElement(project, id) === findElement(before, id)) return project
  const restored = <Element extends ProjectElement>(
    now: readonly Element[],
    then: readonly Element[],
  ) => [
    ...now.filter((element) => assetIdOf(element) !== id),
    ...then.filter((element) => assetIdOf(element) === id),
  ]
  return updateData(
    changed(project, {
      audioAssets: restored(project.audioAssets, before.audioAssets),
      subtitleAssets: restored(project.subtitleAssets, before.subtitleAssets),
      videoEffects: restored(project.videoEffects, before.videoEffects),
    }),
  )
}

const findElement = (
  { audioAssets, subtitleAssets, videoEffects }: VideoProjectWrapper,
  id: bigint | undefined,
) => findById<ProjectElement>([...audioAssets, ...subtitleAssets, ...videoEffects], id)
