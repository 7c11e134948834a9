/** A film in the box around it, with its cover and its controls. */

import { type CSSProperties, useState } from 'react'
import { aspectRatioOf, type BQVPlayerType } from '#packages/bq_video_player/index.ts'
import { usePlayerValue } from '#packages/bq_video_player_ui/src/use_player_value.ts'
import { VideoPlayerCtrlBar } from '#packages/bq_video_player_ui/src/video_player_ctrl_bar.tsx'
import type { VideoPlayerDelegate } from '#packages/bq_video_player_ui/src/video_player_delegate.ts'
import { useVideoPlayer } from '#packages/bq_video_player_ui/src/video_player_provider.ts'
import type {
  BQVideoPlayerUIConfig,
  BQVideoPlayerVideoInfo,
} from '#packages/bq_video_player_ui/src/video_player_ui_config.ts'
import type { BQVideoPlayerUIController } from '#packages/bq_video_player_ui/src/video_player_ui_controller.ts'
import styles from '#packages/bq_video_player_ui/src/video_player_widget.module.css'
import { VideoTexture } from '#packages/bq_video_player_ui/video_texture.tsx'
import { VyImage } from '#packages/plumo_image/index.ts'
import { useGestures } from '#toolkit/gestures.ts'
import { useLandscape } from '#toolkit/landscape.ts'
import { useBackGuard } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { TurnedStage } from '#toolkit/turned_stage.tsx'

export interface VideoPlayerWidgetProps {
  /** Lives as long as the page. */
  controller: BQVideoPlayerUIController
  config: BQVideoPlayerUIConfig
  /** May change: another video takes the place of the one before. */
  videoInfo: BQVideoPlayerVideoInfo
  playerType?: BQVPlayerType
  /** Asked by the back button of the top bar; true closes the page. */
  onBack?: (() => boolean) | undefined
}

export function VideoPlayerWidget({
  controller,
  config,
  videoInfo,
  playerType = 'Vod',
  onBack,
}: VideoPlayerWidgetProps) {
  // Another film brings another delegate, while the controller, and with it speed and full screen,
  // stays.
  const delegate = useVideoPlayer(controller, videoInfo, playerType)
  const isFullScreen = useNotifier(controller.fullScreenNotifier)
  const isTurned = useLandscape(isFullScreen)
  const [showsControls, setShowsControls] = useState(true)
  const [showsSpeeds, setShowsSpeeds] = useState(false)

  // Goes back one step at a time: an open list of speeds closes first, and only the next step
  // leaves full screen. False keeps the page open in both cases.
  const leaveFullScreen = () => {
    if (showsSpeeds) setShowsSpeeds(false)
    else controller.fullScreenNotifier.value = false
    return false
  }
  // Outside full screen there is no guard, so going back is left to the page.
  useBackGuard(isFullScreen ? leaveFullScreen : null)

  const switchPlaying = () => delegate.playOrPause()
  // An open list of speeds takes the tap for itself, so closing it neither pauses the film nor
  // hides the bars.
  const onTap = () => {
    if (showsSpeeds) setShowsSpeeds(false)
    else if (config.tapToPlayPause) switchPlaying()
    else if (!config.keepControlsVisible) setShowsControls(!showsControls)
  }
  // With `tapToPlayPause` no double tap is registered, so two quick taps count as two single ones:
  // a playing film pauses and plays again.
  const surface = useGestures(
    config.tapToPlayPause ? { onTap } : { onTap, onDoubleTap: switchPlaying },
  )

  // A missing or empty address leaves an empty stage. The return stands below the hooks because
  // React needs them called in the same order on every render.
  if (!videoInfo.videoUrl) return <TurnedStage isTurned={isTurned} />
  return (
    <TurnedStage isTurned={isTurned}>
      <div ref={surface} className={styles.surface}>
        <Film delegate={delegate} fit={config.fit} />
        <Cover delegate={delegate} fit={config.fit} url={videoInfo.coverUrl} />
      </div>
      <VideoPlayerCtrlBar
        controller={controller}
        config={config}
        delegate={delegate}
        isTurned={isTurned}
        onBack={onBack}
        showsControls={showsControls}
        showsSpeeds={showsSpeeds}
        onPlayPause={switchPlaying}
        onSpeeds={(wanted) => {
          // Runs for opening and for closing the list; the controls are hidden either way.
          setShowsSpeeds(wanted)
          // The controls come back with the next tap on the film.
          setShowsControls(false)
        }}
      />
      <Waiting delegate={delegate} />
    </TurnedStage>
  )
}

interface PictureProps {
  delegate: VideoPlayerDelegate
  fit: BQVideoPlayerUIConfig['fit']
}

/** Until its size is known, a film is taken for a portrait one. */
const uprightRatio = 9 / 16

function Film({ delegate, fit }: PictureProps) {
  // The stylesheet gets the ratio as a variable. It is 9 / 16 = 0.5625 at first and changes once
  // the player reports a size.
  const ratio = usePlayerValue(delegate, (value) =>
    value.size ? aspectRatioOf(value) : uprightRatio,
  )
  return (
    <div className={styles.film} data-fit={fit} style={{ '--ratio': ratio } as CSSProperties}>
      <VideoTexture player={delegate} />
    </div>
  )
}

function Cover({ delegate, fit, url }: PictureProps & { url: string | null | undefined }) {
  const isRendered = usePlayerValue(delegate, (value) => value.isRendered)
  const [isLoading, setIsLoading] = useState(true)
  // The cover lies over the film until the first picture is there, so no empty box shows between
  // the two.
  if (!url || isRendered) return null
  // `undefined` removes the attribute altogether, whereas `false` would be written out as text and
  // still match a selector for its presence.
  return (
    <div className={styles.cover} data-loading={isLoading || undefined}>
      <VyImage src={url} style={{ objectFit: fit }} onLoad={() => setIsLoading(false)} />
    </div>
  )
}

/** Tells that a film is loading, or that it will not come by itself. */
function Waiting({ delegate }: { delegate: VideoPlayerDelegate }) {
  // The order decides: a failure is told even if the film is paused, and a paused film shows no
  // sign of waiting even while it buffers. A film that plays without a picture yet counts as
  // waiting.
  const state = usePlayerValue(delegate, (value) => {
    if (value.errorCode !== null) return 'failed'
    if (value.isPaused) return null
    return value.isBuffering || (value.isPlaying && !value.isRendered) ? 'waiting' : null
  })
  if (state === 'failed') {
    // Asks to play outright instead of switching between play and pause, so the tap cannot be
    // taken for a pause.
    return (
      <button type="button" className={styles.failure} onClick={() => delegate.playVideo()}>
        播放失败，点击重试
      </button>
    )
  }
  // With nothing to tell, the state is null, and React draws nothing.
  return state && <div className={styles.waiting} role="progressbar" aria-label="加载中" />
}
