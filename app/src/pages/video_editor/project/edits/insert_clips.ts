/*
 * Puts clips into the track as one block in the order given, then runs updateData once for all of
 * them.
 */
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import { changed } from '#proto/changed.ts'
import type { PMVideoTrackAssetModel, VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Inserts clips after another one, or at the end if that is gone. */
export function insertClips(
  project: VideoProjectWrapper,
  clips: readonly PMVideoTrackAssetModel[],
  afterClipId: bigint | undefined,
): VideoProjectWrapper {
  if (clips.length === 0) return project
  const { trackAssets } = project
  const index = trackAssets.findIndex((clip) => assetIdOf(clip) === afterClipId)
  // An index of -1 means that no clip has the id, and the block goes to the end.
  const place = index < 0 ? trackAssets.length : index + 1
  // `toSpliced` copies the track, so the old project keeps its own.
  return updateData(changed(project, { trackAssets: trackAssets.toSpliced(place, 0, ...clips) }))
}
