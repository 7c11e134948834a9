import type { PMTimeRangeModel, PMVideoAssetModel } from '#proto/gen/saved_element_pb.js'
import type { PMVideoTrackAssetModel, VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

const searchTrackById = (
  id: bigint,
  project: VideoProjectWrapper,
): PMVideoTrackAssetModel | undefined =>
  project.trackAssets.find(({ base }) => base?.assetId === id)

interface BindableElement {
  readonly base?: PMVideoAssetModel | undefined
  /** The id of the clip to which the element is bound; 0 for none. */
  readonly bindTrackId: bigint
}

/**
 * Where an element lies on the engine's timeline, in seconds. One that is bound to a clip is kept
 * in the time of the clip's file, and moves with the clip.
 */
export function displayRangeInVideo(
  { base, bindTrackId }: BindableElement,
  project: VideoProjectWrapper,
): Pick<PMTimeRangeModel, 'startTime' | 'duration'> {
  const clip = bindTrackId ? searchTrackById(bindTrackId, project)?.base : undefined
  const offset = (clip?.displayRange?.startTime ?? 0) - (clip?.clipRange?.startTime ?? 0)
  const { startTime = 0, duration = 0 } = base?.displayRange ?? {}
  return { startTime: startTime + offset, duration }
}
