import { clipRangeOf, withClipRange } from '#app/pages/video_editor/project/project_element.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import { changed } from '#proto/changed.ts'
import { PMVideoTrackAssetType, type VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

export type Edge = 'left' | 'right'

/** Moves an edge of the clip outwards by that many seconds of user time, or inwards if negative. */
export function trimClip(
  project: VideoProjectWrapper,
  clipId: bigint,
  edge: Edge,
  seconds: number,
): VideoProjectWrapper {
  const trackAssets = project.trackAssets.map((clip) => {
    if (clip.base?.assetId !== clipId) return clip
    const inFile = seconds * (clip.speed || 1)
    const { startTime, duration } = clipRangeOf(clip)
    // A photo has no start in its file to be moved.
    const isFromStart = edge === 'left' && clip.type !== PMVideoTrackAssetType.TYPE_IMAGE
    return withClipRange(clip, {
      startTime: isFromStart ? Math.max(0, startTime - inFile) : startTime,
      duration: duration + inFile,
    })
  })
  return updateData(changed(project, { trackAssets }))
}
