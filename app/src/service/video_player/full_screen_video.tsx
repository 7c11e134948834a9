/** A video that fills the screen, with a bar above it and its seek bar below. */

import { type ReactNode, useMemo } from 'react'
import { PMNavigationWidget } from '#app/components/standard/standard_navigation_bar.tsx'
import type { VideoInfo } from '#app/model/video_info.ts'
import { filmOf } from '#app/service/video_player/film_of.ts'
import styles from '#app/service/video_player/full_screen_video.module.css'
import { useViewingLog } from '#app/service/video_player/use_viewing_log.ts'
import {
  type BQVideoPlayerUIController,
  VideoPlayerWidget,
} from '#packages/bq_video_player_ui/index.ts'
import { VyImage } from '#packages/plumo_image/index.ts'

interface FullScreenVideoProps {
  controller: BQVideoPlayerUIController
  video: VideoInfo
  /** The place of a video of a list. */
  place?: number
  /** False for a video of a list that is not in view. */
  isViewed?: boolean
  /** Buttons at the right end of the bar. */
  actions?: ReactNode
  /** The content above the seek bar. */
  children?: ReactNode
}

export function FullScreenVideo({
  controller,
  video,
  place,
  isViewed = true,
  actions,
  children,
}: FullScreenVideoProps) {
  useViewingLog(controller, video, { isViewed })
  const film = useMemo(() => filmOf(video, place), [video, place])
  const panel = (seekBar?: ReactNode) => (
    <div className={styles.panel}>
      {children}
      <div className={styles.seekBar}>{seekBar}</div>
    </div>
  )
  return (
    <PMNavigationWidget colorStyle="Black" transparent rightWidget={actions}>
      {video.mvUrl ? (
        <VideoPlayerWidget
          controller={controller}
          videoInfo={film}
          config={{
            showCenterPlayButton: isViewed,
            tapToPlayPause: true,
            keepControlsVisible: true,
            fit: 'contain',
            bottomBarBuilder: panel,
          }}
        />
      ) : (
        <div className={styles.missing}>
          {video.coverUrl && <VyImage src={video.coverUrl} />}
          <p>视频无法播放</p>
          {panel()}
        </div>
      )}
    </PMNavigationWidget>
  )
}
