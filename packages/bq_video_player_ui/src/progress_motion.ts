/**
 * Moves the thumb of a seek bar with the film. The phone reports the position twice a second;
 * between reports a CSS transition interpolates, without a render.
 */

import type { BQVideoPlayerValue } from '#packages/bq_video_player/index.ts'

/** Milliseconds for which a report is good; the next one comes before that. */
const horizon = 700

export class ProgressMotion {
  private animations: readonly Animation[] = []
  private isHeld = false
  private known: Partial<BQVideoPlayerValue> = {}

  constructor(
    private readonly played: HTMLElement,
    private readonly thumb: HTMLElement,
  ) {}

  onValue(value: BQVideoPlayerValue): void {
    const { position, duration, isPlaying, isBuffering, speed } = value
    const { known } = this
    const isNews =
      position !== known.position ||
      duration !== known.duration ||
      isPlaying !== known.isPlaying ||
      isBuffering !== known.isBuffering
    if (this.isHeld || !isNews) return
    this.known = value
    const progress = duration ? Math.min(position / duration, 1) : 0
    const runs = isPlaying && !isBuffering && value.isRendered && duration
    this.move(progress, runs ? Math.min(1, progress + (horizon * speed) / duration) : progress)
  }

  /** Stays there until it is released. */
  hold(progress: number): void {
    this.isHeld = true
    this.move(progress, progress)
  }

  release(value: BQVideoPlayerValue): void {
    this.isHeld = false
    this.known = {}
    this.onValue(value)
  }

  stop(): void {
    for (const animation of this.animations) animation.cancel()
  }

  private move(from: number, to: number): void {
    this.stop()
    const timing: KeyframeAnimationOptions = {
      duration: from === to ? 0 : horizon,
      fill: 'forwards',
    }
    this.animations = [
      this.played.animate({ transform: [`scaleX(${from})`, `scaleX(${to})`] }, timing),
      this.thumb.animate(
        { transform: [`translateX(${from * 100}%)`, `translateX(${to * 100}%)`] },
        timing,
      ),
    ]
  }
}
