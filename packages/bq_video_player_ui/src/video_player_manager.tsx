/** Lets a page reach the players below it by the ids of their videos. */

import { createContext, type ReactNode, useContext, useEffect, useState } from 'react'
import {
  type PlayOptions,
  VideoPlayerDelegate,
} from '#packages/bq_video_player_ui/src/video_player_delegate.ts'
import type { ShownFilm } from '#packages/bq_video_player_ui/src/video_player_pool.ts'

export class VideoPlayerManagerController {
  private readonly delegates = new Map<string, VideoPlayerDelegate>()

  /**
   * `closesLeft`: the player of a view that unmounts is closed at once. By default it stays open
   * for a while, since the view may come back.
   */
  constructor(private readonly options: { readonly closesLeft?: boolean } = {}) {}

  getVideoControllerDelegate(film: ShownFilm): VideoPlayerDelegate {
    const known = this.delegates.get(film.videoId)
    if (known?.film.url === film.url) return known
    const delegate = new VideoPlayerDelegate(film)
    this.delegates.set(film.videoId, delegate)
    return delegate
  }

  /** Starts a completed film anew. Ids that no view has shown yet are ignored. */
  playIfPlayerExist(videoId: string, options?: PlayOptions): void {
    this.delegates.get(videoId)?.playVideo(options)
  }

  playOrPauseIfPlayerExist(videoId: string): void {
    this.delegates.get(videoId)?.playOrPause()
  }

  /** Pauses the film and shows its start. */
  stopIfPlayerExist(videoId: string): void {
    const delegate = this.delegates.get(videoId)
    delegate?.pauseVideo()
    delegate?.seekTo(0)
  }

  /** For the player views. */
  leave(delegate: VideoPlayerDelegate): void {
    if (!this.options.closesLeft) {
      delegate.stopVideo()
      return
    }
    delegate.dispose()
    const { videoId } = delegate.film
    if (this.delegates.get(videoId) === delegate) this.delegates.delete(videoId)
  }

  dispose(): void {
    for (const delegate of this.delegates.values()) delegate.dispose()
    this.delegates.clear()
  }
}

const ManagerContext = createContext<VideoPlayerManagerController | null>(null)

/** Null outside of a `VideoPlayerManager`. */
export const useVideoPlayerManager = () => useContext(ManagerContext)

interface VideoPlayerManagerProps {
  /** For pages that use it themselves. Its players are closed with this view. */
  controller?: VideoPlayerManagerController
  children: ReactNode
}

export function VideoPlayerManager({ controller, children }: VideoPlayerManagerProps) {
  const [own] = useState(() => new VideoPlayerManagerController())
  const manager = controller ?? own
  useEffect(() => () => manager.dispose(), [manager])
  return <ManagerContext value={manager}>{children}</ManagerContext>
}
