import { useEffect, useState, useSyncExternalStore } from 'react'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import type { Music } from '#app/model/music.ts'
import { kLoadingFailed } from '#app/pages/video_editor/music/texts.ts'
import { withPresentUrl } from '#app/pages/video_editor/music/used_music.ts'
import { findSound } from '#app/pages/video_editor/panels/sound/library_sounds.ts'
import * as QLog from '#app/utils/q_log.ts'
import { usePageLifecycle } from '#packages/page_lifecycle/index.ts'
import { AudioPlayer } from '#packages/plumo_audio_player/index.ts'
import { webAddress } from '#platform/device_info.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Plays the songs of a page, one at a time, in a loop. */
export class MusicPreview {
  /** The address of the song that plays. */
  readonly playing = new Notifier<string | null>(null)
  private readonly player = new AudioPlayer()
  private readonly plays = new LatestRequest()
  private readonly failedUrls = new Set<string>()
  /** Told of the failures of the song that the player has. */
  private onFailure = (_error: unknown) => {}

  constructor() {
    this.player.errors.subscribe((error) => this.onFailure(error))
  }

  /** Plays the song in place of any other, or stops it. */
  toggle(music: Music): void {
    const { musicUrl } = music
    if (!musicUrl || musicUrl === this.playing.value) this.stop()
    else unawaited(this.play(music, musicUrl), 'playing a song')
  }

  stop(): void {
    if (this.playing.value === null) return
    this.plays.begin()
    this.playing.value = null
    unawaited(this.player.stop(), 'stopping a song')
  }

  dispose(): void {
    this.stop()
    this.player.dispose()
  }

  private async play(music: Music, url: string) {
    const isNewest = this.plays.begin()
    this.playing.value = url
    const fail = (error: unknown) => {
      QLog.e(`a song cannot be played: ${error}`)
      this.failedUrls.add(url)
      if (!isNewest()) return
      showQToast(kLoadingFailed)
      this.stop()
    }
    try {
      // Until the former song has ended, the player may still tell of its failure.
      const [file] = await Promise.all([findSound(music), this.player.stop()])
      const { musicUrl } = file ? music : await withPresentUrl(music, this.failedUrls.has(url))
      if (!isNewest()) return
      this.onFailure = fail
      if (file) await this.player.play(file, { isLocal: true })
      else await this.player.play(webAddress(musicUrl ?? url))
      await this.player.loop()
    } catch (error) {
      fail(error)
    }
  }
}

/** The page's player, which pauses while the page is covered or the app is hidden. */
export function useMusicPreview(): MusicPreview {
  const [preview] = useState(() => new MusicPreview())
  usePageLifecycle({ onPause: () => preview.stop(), onStop: () => preview.stop() })
  useEffect(() => () => preview.dispose(), [preview])
  return preview
}

export const useIsPlaying = ({ playing }: MusicPreview, { musicUrl }: Music): boolean =>
  useSyncExternalStore(playing.listen, () => musicUrl !== null && playing.value === musicUrl)
