import {
  assetIdOf,
  findById,
  inPlaceOf,
  type ProjectElement,
} from '#app/pages/video_editor/project/project_element.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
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

/**
 * Gives a sound, a subtitle or an effect the place and the length that it had in an earlier project,
 * and leaves its text, its volume and all else as they are by now. Gives back the very same project
 * where it is there already or no more.
 */
export function restorePlace(
  project: VideoProjectWrapper,
  before: VideoProjectWrapper,
  id: bigint,
): VideoProjectWrapper {
  const now = findElement(project, id)
  const then = findElement(before, id)
  if (!now || !then) return project
  const place = <Element extends ProjectElement>(element: Element): Element =>
    assetIdOf(element) === id ? inPlaceOf(element, then) : element
  if (place(now) === now) return project
  return updateData(
    changed(project, {
      audioAssets: project.audioAssets.map(place),
      subtitleAssets: project.subtitleAssets.map(place),
      videoEffects: project.videoEffects.map(place),
    }),
  )
}

const findElement = (
  { audioAssets, subtitleAssets, videoEffects }: VideoProjectWrapper,
  id: bigint | undefined,
) => findById<ProjectElement>([...audioAssets, ...subtitleAssets, ...videoEffects], id)
