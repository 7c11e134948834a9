import { useCallback, useSyncExternalStore } from 'react'
import {
  cachedFrame,
  type FrameRequest,
  loadFrame,
} from '#app/pages/video_editor/editing/clip_frames.ts'
import styles from '#app/pages/video_editor/timeline/video_editor_image_display.module.css'
import { pt2px } from '#app/utils/ui_pixel.ts'
import { type PMVideoTrackAssetModel, PMVideoTrackAssetType } from '#proto/gen/saved_project_pb.js'

interface ImageDisplayProps {
  readonly clip: PMVideoTrackAssetModel
  /** The time in the clip's file, in seconds. */
  readonly time: number
  /** The accessible name, unless a text beside the picture names the clip. */
  readonly name?: string
}

/** The thumbnail of a clip at a time. */
export function VideoEditorImageDisplay({ clip, time, name = '' }: ImageDisplayProps) {
  return (
    <img className={styles.picture} src={useClipPicture(clip, time)} alt={name} draggable={false} />
  )
}

/** The address of the thumbnail; until it has loaded, that of the clip's first frame. */
export function useClipPicture(clip: PMVideoTrackAssetModel, time: number): string | undefined {
  const side = Math.round(pt2px(44))
  const size = { path: clip.base?.path ?? '', width: side, height: side }
  const isPhoto = clip.type === PMVideoTrackAssetType.TYPE_IMAGE
  const first = useFrame({ ...size, time: 0 })
  const exact = useFrame({ ...size, time: isPhoto ? 0 : time })
  return exact ?? first
}

/** Undefined until the frame has loaded. */
function useFrame({ path, time, width, height }: FrameRequest) {
  const load = useCallback(
    (onLoaded: () => void) => loadFrame({ path, time, width, height }, onLoaded),
    [path, time, width, height],
  )
  return useSyncExternalStore(load, () => cachedFrame({ path, time, width, height }))
}
