/*
 * Holds the sound effect tapped last and takes it from tap to playback: stop the player, look for
 * a file on the device, download it if there is none, publish it, play it. The state is published
 * through a notifier as a new object at each step. Since taps can overtake one another, every
 * choice gets a token from LatestRequest, and an outdated one no longer publishes or starts
 * playback after its file arrives.
 */
import type { SoundEffect } from '#app/model/sound_effect.ts'
import { kLoadingFailed } from '#app/pages/video_editor/music/texts.ts'
import { fetchSound, findSound } from '#app/pages/video_editor/panels/sound/library_sounds.ts'
import { failureText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { AudioPlayer } from '#packages/plumo_audio_player/index.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'
import { Notifier } from '#toolkit/notifier.ts'

interface ChosenEffect {
  readonly effect: SoundEffect
  readonly state: 'coming' | 'there' | 'failed'
  /** The progress of the download, in percent. */
  readonly progress?: number
  /**
   * Set only in the state 'there', so its presence is enough to know that the effect can be added.
   */
  readonly file?: string
  /** The reason why the download has failed, as a text for the user. */
  readonly failure?: string
}

/**
 * The last tapped sound effect. It is downloaded and then played, unless the app has been hidden
 * meanwhile.
 */
export class SoundEffectChoice {
  readonly chosen = new Notifier<ChosenEffect | undefined>(undefined)
  readonly player = new AudioPlayer()
  private readonly choices = new LatestRequest()

  async choose(effect: SoundEffect): Promise<void> {
    // Taken before the first await, so that a later tap outdates this one at whichever step it is
    // waiting.
    const isNewest = this.choices.begin()
    this.chosen.value = { effect, state: 'coming' }
    try {
      await this.player.stop()
      const known = await findSound(effect)
      const file = known ?? (await this.fetch(effect, isNewest))
      if (!isNewest()) return
      this.chosen.value = { effect, state: 'there', file }
      // The file has been published already, so an effect that arrived while the app was hidden
      // can still be added; it just stays silent.
      if (appState.value !== 'resumed') return
      await this.player.play(file, { isLocal: true })
      if (!known) await this.player.loop()
    } catch (error) {
      QLog.e(`the sound effect ${effect.name} does not come: ${error}`, 'video_editor_page')
      // The error is logged in any case, but a late failure must not overwrite the state of a
      // newer choice.
      if (isNewest()) this.fail(effect, error)
    }
  }

  dispose(): void {
    // Outdates a choice that is still waiting, so that it does not use the disposed player when
    // its file arrives. The download itself runs on.
    this.choices.begin()
    this.player.dispose()
  }

  private fail(effect: SoundEffect, error: unknown): void {
    const failure = failureText(error, kLoadingFailed)
    this.chosen.value = { effect, state: 'failed', failure }
  }

  private fetch(effect: SoundEffect, isNewest: () => boolean): Promise<string> {
    // If effects A, B and A are tapped in turn while A is loading, fetchSound keeps one download
    // of A and reports to the callback of the last tap, the only one whose isNewest still holds.
    const show = (progress: number) => {
      if (isNewest()) this.chosen.value = { effect, state: 'coming', progress }
    }
    // Shows progress from the start, as the first report may take a while. A file found on the
    // device never gets a progress value.
    show(0)
    return fetchSound(effect, show)
  }
}
