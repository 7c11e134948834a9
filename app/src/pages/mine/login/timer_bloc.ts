/** The countdown on the button that asks for another SMS code. */

import { interval, type Subscription } from 'rxjs'
import { Notifier } from '#toolkit/notifier.ts'

export interface TimerState {
  readonly kind: 'ready' | 'running' | 'paused' | 'finished'
  readonly seconds: number
}

const duration = 60

export class TimerBloc {
  readonly state = new Notifier<TimerState>({ kind: 'ready', seconds: duration })
  /**
   * The running interval, if there is one. Every new one is made in run, which ends the old one
   * first, so two never count at the same time.
   */
  private ticks: Subscription | undefined

  /** Starts the countdown, or restarts a running one. */
  start(): void {
    this.run(duration)
  }

  pause(): void {
    const { kind, seconds } = this.state.value
    if (kind === 'running') this.stop({ kind: 'paused', seconds })
  }

  /**
   * Goes on from the whole second shown. The part of a second that had passed before the pause is
   * counted again.
   */
  resume(): void {
    const { kind, seconds } = this.state.value
    if (kind === 'paused') this.run(seconds)
  }

  reset(): void {
    this.stop({ kind: 'ready', seconds: duration })
  }

  dispose(): void {
    this.ticks?.unsubscribe()
  }

  private run(from: number): void {
    // Ends the old ticks and shows the starting number at once, since the interval first fires
    // after a full second.
    this.stop({ kind: 'running', seconds: from })
    this.ticks = interval(1000).subscribe((passed) => {
      // Passed starts at 0: from 60, the first tick gives 59, and the tick with passed 59 gives 0
      // and finishes.
      const seconds = from - passed - 1
      if (seconds > 0) this.state.value = { kind: 'running', seconds }
      else this.stop({ kind: 'finished', seconds: 0 })
    })
  }

  private stop(state: TimerState): void {
    this.ticks?.unsubscribe()
    this.state.value = state
  }
}
