import { useCallback, useSyncExternalStore } from 'react'
import {
  cachedFrame,
  type FrameRequest,
  loadFrame,
} from '#app/pages/video_editor/tool/clip_frames.ts'
import styles from '#app/pages/video_editor/tool/video_editor_image_display.module.css'
import { pt2px } from '#app/utils/ui_pixel.ts'
import { type PMVideoTrackAssetModel, PMVideoTrackAssetType } from '#proto/gen/saved_project_pb.js'

interface ImageDisplayProps {
  readonly clip: PMVideoTrackAssetModel
  /** Seconds of the clip's file. */
  readonly time: number
  /** While the timeline is being zoomed, no new frames are asked for. */
  readonly isScaling?: boolean
}

/** The small picture of a clip at a moment; its first frame until that has been loaded. */
export function VideoEditorImageDisplay({ clip, time, isScaling = false }: ImageDisplayProps) {
  const side = Math.round(pt2px(44))
  const size = { path: clip.base?.path ?? '', width: side, height: side }
  const isPhoto = clip.type === PMVideoTrackAssetType.TYPE_IMAGE
  const first = useFrame({ ...size, time: 0 }, true)
  const exact = useFrame({ ...size, time: isPhoto ? 0 : time }, !isScaling)
  return <img className={styles.picture} src={exact ?? first} alt="" draggable={false} />
}

/** Undefined until it is there. */
function useFrame({ path, time, width, height }: FrameRequest, isWanted: boolean) {
  const load = useCallback(
    (onLoaded: () => void) =>
      isWanted ? loadFrame({ path, time, width, height }, onLoaded) : () => {},
    [path, time, width, height, isWanted],
  )
  return useSyncExternalStore(load, () => cachedFrame({ path, time, width, height }))
}
