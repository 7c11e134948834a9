import { appState } from '#packages/page_lifecycle/app_state.ts'

interface Player {
  /** A `Notifier`. */
  readonly value: { readonly value: { readonly isPlaying: boolean } }
  play(): void
  pause(): void
}

/**
 * Pauses a player while the app is hidden. What played before that, or was started meanwhile, plays
 * when the app is back.
 */
export class PlayOnReturn {
  private isWaiting = false

  constructor(private readonly player: Player) {}

  /** For the player's `play`: whether the app is hidden, and the player has to wait for its return. */
  mustWait(): boolean {
    this.isWaiting = appState.value === 'paused'
    return this.isWaiting
  }

  /** For the player's `pause`. */
  cancel(): void {
    this.isWaiting = false
  }

  /** Returns the function that ends it. */
  followApp(): () => void {
    return appState.listen((state) => {
      if (state === 'paused') {
        const { isPlaying } = this.player.value.value
        this.player.pause()
        this.isWaiting = isPlaying
      } else if (state === 'resumed' && this.isWaiting) {
        this.player.play()
      }
    })
  }
}
