/** Binds a player to the view that shows it and to the life of the page around. */

import { useEffect, useMemo, useRef } from 'react'
import type { BQVPlayerType } from '#packages/bq_video_player/index.ts'
import { VideoPlayerDelegate } from '#packages/bq_video_player_ui/src/video_player_delegate.ts'
import { useVideoPlayerManager } from '#packages/bq_video_player_ui/src/video_player_manager.tsx'
import type { BQVideoPlayerVideoInfo } from '#packages/bq_video_player_ui/src/video_player_ui_config.ts'
import type { BQVideoPlayerUIController } from '#packages/bq_video_player_ui/src/video_player_ui_controller.ts'
import { usePageLifecycle } from '#packages/page_lifecycle/index.ts'

/** The film pauses with its page and goes on with it, unless the user had paused it. */
export function useVideoPlayer(
  controller: BQVideoPlayerUIController,
  { videoId, streamId, videoUrl, findUrl, coverUrl }: BQVideoPlayerVideoInfo,
  type: BQVPlayerType,
): VideoPlayerDelegate {
  // Where there is no manager, the hook makes a player of its own and disposes of it on leaving.
  const manager = useVideoPlayerManager()
  const delegate = useMemo(() => {
    const url = videoUrl ?? ''
    // An empty `videoId` gives way to the address just as a missing one does; `streamId` gives way
    // to that id only where it is null or undefined.
    const id = videoId || url
    const film = { url, findUrl, videoId: id, streamId: streamId ?? id, type }
    return manager?.getVideoControllerDelegate(film) ?? new VideoPlayerDelegate(film)
  }, [manager, videoId, streamId, videoUrl, findUrl, type])
  // Kept in a ref, so that the effect and its cleanup read the newest state of the page without a
  // new render.
  const page = useRef({ isPaused: false, isClosed: false }).current

  usePageLifecycle({
    onResume() {
      page.isPaused = false
      delegate.resume()
    },
    onPause() {
      page.isPaused = true
      delegate.interrupt()
    },
    onStop() {
      page.isClosed = true
      delegate.interrupt()
    },
  })

  const hasCover = Boolean(coverUrl)
  // biome-ignore lint/correctness/useExhaustiveDependencies: a player is set up once
  useEffect(() => {
    const { needPrepareVideo, keepsPause } = controller.options
    // With `keepsPause`, a remembered pause holds back the automatic start, and the view shows its
    // cover or a still instead.
    const autoStart = controller.options.autoStart && !(keepsPause && controller.wasPaused)
    controller.attach(delegate)
    if (!delegate.film.url) return
    const { isInterrupted } = delegate
    const leave = () => {
      const { isPlaying, isCompleted } = delegate.value.value
      // Read before the player is disposed of or handed back. A film that its page interrupted, or
      // that reached its end, does not count as paused by the user.
      controller.wasPaused = delegate.isHeld && !isPlaying && !isCompleted && !isInterrupted.value
      if (!manager || page.isClosed) delegate.dispose()
      else manager.leave(delegate)
    }
    if (needPrepareVideo) delegate.prepareVideo()
    // A film due to start under a paused page is marked as interrupted and not played.
    isInterrupted.value = page.isPaused && Boolean(autoStart)
    if (isInterrupted.value) return leave
    if (autoStart) delegate.playVideo()
    else if (!hasCover) delegate.showStill()
    return leave
  }, [delegate])
  return delegate
}
