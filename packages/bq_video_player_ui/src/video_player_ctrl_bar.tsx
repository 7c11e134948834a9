/** The controls over a film: a bar at either end, the speeds, and the large play button. */

import { useRef } from 'react'
import { NavigationBar } from '#packages/bq_video_player_ui/src/navigation_bar.tsx'
import { usePlayerValue } from '#packages/bq_video_player_ui/src/use_player_value.ts'
import styles from '#packages/bq_video_player_ui/src/video_player_ctrl_bar.module.css'
import type { VideoPlayerDelegate } from '#packages/bq_video_player_ui/src/video_player_delegate.ts'
import type { BQVideoPlayerUIConfig } from '#packages/bq_video_player_ui/src/video_player_ui_config.ts'
import type { BQVideoPlayerUIController } from '#packages/bq_video_player_ui/src/video_player_ui_controller.ts'
import { VideoSeekBar } from '#packages/bq_video_player_ui/src/video_seek_bar.tsx'
import { decimalText } from '#toolkit/decimal_text.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'

interface VideoPlayerCtrlBarProps {
  controller: BQVideoPlayerUIController
  config: BQVideoPlayerUIConfig
  delegate: VideoPlayerDelegate
  /** Rotated, to lie along the phone's longer side. */
  isTurned: boolean
  /** True closes the page. */
  onBack: (() => boolean) | undefined
  /**
   * Serves the button in the bottom bar only; the large one calls `controller.startVideo`
   * directly.
   */
  onPlayPause: () => void
  showsControls: boolean
  showsSpeeds: boolean
  /**
   * The parent owns `showsSpeeds`: true asks it to open the list, false to close it.
   */
  onSpeeds: (wanted: boolean) => void
}

/**
 * Listed in this order. The pressed button is found by exact equality, so a speed set elsewhere
 * that is missing here, such as 1.1, marks none.
 */
const speeds = [2, 1.5, 1.25, 1, 0.75]
const labelOf = (speed: number) => `${decimalText(speed)}X`
const image = (name: string) => `assets/images/player_images/${name}.png`

/**
 * Subscribes to the notifiers for full screen, speed and interruption only. What depends on the
 * film's value is read in the small buttons below, so a position report does not render all the
 * controls again.
 */
export function VideoPlayerCtrlBar({
  controller,
  config,
  delegate,
  isTurned,
  onBack,
  onPlayPause,
  showsControls,
  showsSpeeds,
  onSpeeds,
}: VideoPlayerCtrlBarProps) {
  const { close } = useRoute()
  const isFullScreen = useNotifier(controller.fullScreenNotifier)
  const speed = useNotifier(controller.speedNotifier)
  // The buttons do not change with an interruption: the page is still visible while it animates out.
  const isInterrupted = useNotifier(delegate.isInterrupted)
  // Open speeds hide both bars. Undefined leaves the attribute out, whereas React would write
  // false as `data-shown="false"`, which a selector for the mere attribute still matches.
  const isShown = (showsControls && !showsSpeeds) || undefined

  // In full screen the first press only leaves it, without asking `onBack`. After that a missing
  // `onBack` counts as true; `??` rather than `||` lets its false keep the page open.
  const goBack = () => {
    if (isFullScreen) controller.fullScreenNotifier.value = false
    else if (onBack?.() ?? true) close()
  }
  // Built before the layout is chosen, because a `bottomBarBuilder` receives it too. Such a
  // builder replaces the whole row, so the settings for the row's buttons have no effect then.
  const seekBar = <SeekBar delegate={delegate} isTurned={isTurned} />

  return (
    <>
      {config.showNavigationBar && (
        <div className={styles.top} data-shown={isShown}>
          <NavigationBar title={config.title} isFullScreen={isFullScreen} onBack={goBack} />
        </div>
      )}
      <div className={styles.bottom} data-shown={isShown}>
        {config.bottomBarBuilder ? (
          config.bottomBarBuilder(seekBar)
        ) : (
          <div className={styles.bar} style={{ minHeight: config.bottomBarHeight ?? 40 }}>
            {config.showPlayButton ? (
              <PlayButton delegate={delegate} isInterrupted={isInterrupted} onClick={onPlayPause} />
            ) : (
              <span className={styles.gap} />
            )}
            {config.showSeekBar ? seekBar : <p className={styles.subTitle}>{config.subTitle}</p>}
            {config.showSpeedButton && (
              <button type="button" className={styles.speed} onClick={() => onSpeeds(true)}>
                {speed === 1 ? '倍速' : labelOf(speed)}
              </button>
            )}
            {config.showFullScreenButton && !isFullScreen ? (
              <button
                type="button"
                aria-label="全屏"
                onClick={() => {
                  controller.fullScreenNotifier.value = true
                }}
              >
                <img src={image('player_fullscreen@3x')} alt="" />
              </button>
            ) : (
              <span className={styles.gap} />
            )}
          </div>
        )}
      </div>
      {config.showCenterPlayButton && !isInterrupted && (
        <CenterPlayButton delegate={delegate} onClick={() => controller.startVideo()} />
      )}
      {config.showSpeedButton && (
        <div className={styles.speeds} data-shown={showsSpeeds || undefined} inert={!showsSpeeds}>
          {speeds.map((choice) => (
            <button
              key={choice}
              type="button"
              aria-pressed={choice === speed}
              onClick={() => {
                controller.setSpeed(choice)
                onSpeeds(false)
              }}
            >
              {labelOf(choice)}
            </button>
          ))}
        </div>
      )}
    </>
  )
}

interface PlayButtonProps {
  delegate: VideoPlayerDelegate
  onClick: () => void
}

function PlayButton({
  delegate,
  isInterrupted,
  onClick,
}: PlayButtonProps & { isInterrupted: boolean }) {
  // The hook stands before `||` so that it runs on each render; with the operands swapped, an
  // interruption would skip it and break React's order of hooks.
  const isPlaying = usePlayerValue(delegate, (value) => value.isPlaying) || isInterrupted
  return (
    <button type="button" aria-label={isPlaying ? '暂停' : '播放'} onClick={onClick}>
      <img src={image(isPlaying ? 'player_pause@3x' : 'player_play@3x')} alt="" />
    </button>
  )
}

/** Over a film that stands still, also when it was paused before it had a picture. */
function CenterPlayButton({ delegate, onClick }: PlayButtonProps) {
  // A film paused while loading has `isRendered` false but `isPaused` true, so the button appears;
  // one never started and without a picture has both false and gets none. The picked value is a
  // boolean, so position reports cause no render.
  const isWanted = usePlayerValue(
    delegate,
    ({ isRendered, isPaused, isPlaying, errorCode }) =>
      (isRendered || isPaused) && !isPlaying && errorCode === null,
  )
  if (!isWanted) return null
  return (
    <button type="button" className={styles.center} aria-label="播放" onClick={onClick}>
      <img src={image('player_center_play')} alt="" />
    </button>
  )
}

/** The seek bar. A film that plays pauses under the finger, and goes on afterwards. */
function SeekBar({ delegate, isTurned }: { delegate: VideoPlayerDelegate; isTurned: boolean }) {
  // A ref, since it must last from the start of a drag to its end but changes nothing on screen.
  const isPausedForSeek = useRef(false)
  return (
    <VideoSeekBar
      delegate={delegate}
      isTurned={isTurned}
      onChangeStart={() => {
        // Read before the pause, which may change `isPlaying`. `pauseVideo` also clears
        // `isInterrupted`, so a later `resume` will not start the film by itself.
        isPausedForSeek.current = delegate.value.value.isPlaying
        delegate.pauseVideo()
      }}
      onChanged={(position) => {
        // Leaves out seeks too small to matter: with the film at 5000, 5100 is ignored and 5101 is
        // sought. The comparison is with the film's position, not the finger's last one, so small
        // steps add up.
        if (Math.abs(delegate.value.value.position - position) > 100) delegate.seekTo(position)
      }}
      onChangeEnd={() => {
        const { isPlaying, isCompleted } = delegate.value.value
        // A film that stood still before the drag stays paused, and so does one dragged to its
        // end, which `playVideo` would start anew.
        if (isPausedForSeek.current && !isPlaying && !isCompleted) delegate.playVideo()
        isPausedForSeek.current = false
      }}
    />
  )
}
