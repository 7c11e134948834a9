/** Counts the play time of a film, and keeps the screen on while it plays. */

import {
  holdScreen,
  releaseScreen,
} from '#packages/bq_video_player/src/bqv_player_screen_manager.ts'

const tickInterval = 500

export class WhilePlaying {
  private earlier = 0
  private start: number | null = null
  private timer: ReturnType<typeof setInterval> | undefined

  constructor(private readonly onTick: () => void) {}

  /** Milliseconds, of all times together. */
  get duration(): number {
    const current = this.start === null ? 0 : performance.now() - this.start
    return Math.round(this.earlier + current)
  }

  begin(): void {
    this.start ??= performance.now()
    this.timer ??= setInterval(this.onTick, tickInterval)
    holdScreen(this)
  }

  end(): void {
    this.earlier = this.duration
    this.start = null
    clearInterval(this.timer)
    this.timer = undefined
    releaseScreen(this)
  }

  countAnew(): void {
    this.earlier = 0
    if (this.start !== null) this.start = performance.now()
  }
}
