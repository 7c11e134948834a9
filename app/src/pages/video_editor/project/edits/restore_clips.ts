import {
  VideoEditorActionType,
  type VideoEditorCacheModel,
} from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import {
  assetIdOf,
  findById,
  inPlaceOf,
  type ProjectElement,
} from '#app/pages/video_editor/project/project_element.ts'
import { updateData, updateDataAfterSpeed } from '#app/pages/video_editor/project/update_data.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/**
 * Takes back the edit in front of which the snapshot was taken, and with it what the shorter project
 * has cost sounds, subtitles and effects. Their texts, volumes and all else stay.
 */
export function restoreClips(
  project: VideoProjectWrapper,
  { type, data: before }: VideoEditorCacheModel,
): VideoProjectWrapper {
  const restored = changed(project, {
    trackAssets: before.trackAssets,
    audioAssets: withPlaces(project.audioAssets, before.audioAssets),
    subtitleAssets: withPlaces(project.subtitleAssets, before.subtitleAssets),
    videoEffects: withPlaces(project.videoEffects, before.videoEffects),
  })
  return type === VideoEditorActionType.speed
    ? updateDataAfterSpeed(restored)
    : updateData(restored)
}

/** What the user has moved or deleted since has been taken back before: the old places hold. */
function withPlaces<Element extends ProjectElement>(
  now: readonly Element[],
  then: readonly Element[],
): Element[] {
  const restored = then.map((old) => {
    const element = findById(now, assetIdOf(old))
    return element ? inPlaceOf(element, old) : old
  })
  return [...restored, ...now.filter((element) => !findById(then, assetIdOf(element)))]
}
