/** The film of a case, which starts by itself. */

import { useState } from 'react'
import type { VideoInfo } from '#app/model/video_info.ts'
import styles from '#app/pages/afflatus/case_video.module.css'
import { useViewingLog } from '#app/service/video_player/use_viewing_log.ts'
import { BQVideoPlayerUIController, VideoPlayerWidget } from '#packages/bq_video_player_ui/index.ts'

export function CaseVideo({ video }: { video: VideoInfo }) {
  // The initializer runs once for each mount, so player and viewing log share one controller over
  // all renders.
  const [controller] = useState(
    () => new BQVideoPlayerUIController({ needPrepareVideo: true, autoStart: true }),
  )
  // Called even if there is no film, since hooks must run in the same order in each render.
  useViewingLog(controller, video, { isCase: true })
  // Without mvUrl an empty frame remains. The address also serves as the id of the video.
  return (
    <div className={styles.video}>
      {video.mvUrl && (
        <VideoPlayerWidget
          controller={controller}
          videoInfo={{ videoId: video.mvUrl, videoUrl: video.mvUrl }}
          config={{
            showCenterPlayButton: true,
            showSeekBar: true,
            tapToPlayPause: true,
            keepControlsVisible: true,
            fit: 'contain',
            bottomBarHeight: 56,
          }}
        />
      )}
    </div>
  )
}
