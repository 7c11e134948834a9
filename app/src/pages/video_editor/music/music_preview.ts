import { useEffect, useState, useSyncExternalStore } from 'react'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import type { Music } from '#app/model/music.ts'
import { kLoadingFailed } from '#app/pages/video_editor/music/texts.ts'
import * as QLog from '#app/utils/q_log.ts'
import { usePageLifecycle } from '#packages/page_lifecycle/index.ts'
import { AudioPlayer } from '#packages/plumo_audio_player/index.ts'
import { webAddress } from '#platform/device_info.ts'
import { Notifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Plays the songs of a page, one at a time, in a loop. */
export class MusicPreview {
  /** The address of the song that plays. */
  readonly playing = new Notifier<string | null>(null)
  private readonly player = new AudioPlayer()

  constructor() {
    this.player.errors.subscribe((error) => this.fail(error))
  }

  /** Plays the song in place of any other, or stops it. */
  toggle({ musicUrl }: Music): void {
    if (!musicUrl || musicUrl === this.playing.value) this.stop()
    else unawaited(this.play(musicUrl), 'playing a song')
  }

  stop(): void {
    if (this.playing.value === null) return
    this.playing.value = null
    unawaited(this.player.stop(), 'stopping a song')
  }

  dispose(): void {
    this.playing.value = null
    this.player.dispose()
  }

  private async play(url: string) {
    this.playing.value = url
    try {
      await this.player.play(webAddress(url))
      await this.player.loop()
    } catch (error) {
      if (this.playing.value === url) this.fail(error)
    }
  }

  private fail(error: unknown) {
    QLog.e(`a song cannot be played: ${error}`)
    if (this.playing.value !== null) showQToast(kLoadingFailed)
    this.playing.value = null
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
