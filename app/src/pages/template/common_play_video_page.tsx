/** Plays a single video in full screen, such as a film that has just been exported. */

import { type ReactNode, useState } from 'react'
import { PMNavigationWidget } from '#app/components/standard/standard_navigation_bar.tsx'
import styles from '#app/pages/template/common_play_video_page.module.css'
import { NoVideo } from '#app/service/video_player/no_video.tsx'
import { BQVideoPlayerUIController, VideoPlayerWidget } from '#packages/bq_video_player_ui/index.ts'

interface CommonPlayVideoPageProps {
  /** The address or the file path of the video. */
  readonly url?: string
  /** A view at the right end of the bar. */
  readonly actionWidget?: ReactNode
}

export default function CommonPlayVideoPage({ url, actionWidget }: CommonPlayVideoPageProps) {
  const [controller] = useState(
    () => new BQVideoPlayerUIController({ needPrepareVideo: true, autoStart: true }),
  )
  if (!url) return <NoVideo />
  return (
    <PMNavigationWidget colorStyle="Black" backStyle="Close" transparent rightWidget={actionWidget}>
      <VideoPlayerWidget
        controller={controller}
        videoInfo={{ videoUrl: url }}
        config={{
          fit: 'contain',
          tapToPlayPause: true,
          keepControlsVisible: true,
          showCenterPlayButton: true,
          bottomBarBuilder: (seekBar) => <div className={styles.seekBar}>{seekBar}</div>,
        }}
      />
    </PMNavigationWidget>
  )
}
