/** A single video that fills the screen and starts by itself. */

import { useState } from 'react'
import type { VideoInfo } from '#app/model/video_info.ts'
import { useStoreConnection } from '#app/redux/store.ts'
import { FavoriteWidget } from '#app/service/video_player/favorite_widget.tsx'
import { FullScreenVideo } from '#app/service/video_player/full_screen_video.tsx'
import styles from '#app/service/video_player/video_play_fullscreen_item_wrapper.module.css'
import { BQVideoPlayerUIController } from '#packages/bq_video_player_ui/index.ts'

interface VideoPlayFullScreenItemWrapperProps {
  video: VideoInfo
  loop: boolean
  /** Given for the user's own videos, which can be published and saved, too. */
  onDelete?: (() => void) | undefined
}

export function VideoPlayFullScreenItemWrapper({
  video,
  loop,
  onDelete,
}: VideoPlayFullScreenItemWrapperProps) {
  const [controller] = useState(
    () => new BQVideoPlayerUIController({ needPrepareVideo: true, autoStart: true, loop }),
  )
  return (
    <>
      <FullScreenVideo
        controller={controller}
        video={video}
        actions={onDelete && <FavoriteWidget video={video} onDelete={onDelete} />}
      />
      {onDelete && <Publishing url={video.mvUrl} />}
    </>
  )
}

/** Seen while the video is fetched for the app in which it will be published. */
function Publishing({ url }: { url: string | null }) {
  const isPublishing = useStoreConnection(({ downloadVideoUrl }) => downloadVideoUrl === url)
  if (!isPublishing) return null
  return (
    <div className={styles.publishing}>
      <span />
      发布中
    </div>
  )
}
