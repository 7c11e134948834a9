/** A single video that fills the screen and starts by itself. */

import { useState } from 'react'
import type { VideoInfo } from '#app/model/video_info.ts'
import { FavoriteWidget } from '#app/service/video_player/favorite_widget.tsx'
import { FullScreenVideo } from '#app/service/video_player/full_screen_video.tsx'
import { Publishing } from '#app/service/video_player/publishing.tsx'
import { BQVideoPlayerUIController } from '#packages/bq_video_player_ui/index.ts'

interface VideoPlayFullScreenItemWrapperProps {
  video: VideoInfo
  loop: boolean
  /** Given for the user's own videos only, which can then also be published and saved. */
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
      {onDelete && <Publishing video={video} />}
    </>
  )
}
