/**
 * Scrolls and zooms the timeline, with inertia and overscroll. The browser's own scrolling rounds
 * to whole pixels, and knows the width of the content only after layout. Views that scroll along
 * subscribe to it.
 */

import { Notifier } from '#toolkit/notifier.ts'

export interface TimelineView {
  /** Seconds of user time. With overscroll it lies beyond the ends for a moment. */
  readonly time: number
  /** The zoom: pixels for each second. */
  readonly scale: number
}

/**
 * The time constant of the friction, in milliseconds: a fling then has lost two thirds of its
 * speed.
 */
const kGlideTime = 325
/** The time constant of the spring that pulls the timeline back from beyond an end. */
const kReturnTime = 70
/** Pixels per second, at which a fling ends. */
const kSlowest = 10
/** Jitter of the frames' times, in milliseconds, that is smoothed; beyond it the timeline jumps. */
const kPlayTolerance = 100
/** Milliseconds without a new frame after which playback has stalled. */
const kLongestPicture = 150
/** The largest overscroll in pixels. */
const kReach = 120

export class TimelineScroller {
  private readonly shown = new Notifier<TimelineView>({ time: 0, scale: 45 })
  private length = 0
  private frame = 0
  /** The offset of the playback clock: when the project would have begun, on the page's clock. */
  private playStart = Number.NaN
  private lastPicture = 0
  /** While an edge is being dragged, fingers and wheels do not scroll. */
  isLocked = false

  get view(): TimelineView {
    return this.shown.value
  }

  /** The time at the playhead, limited to the project. */
  get time(): number {
    return this.limited(this.view.time)
  }

  get isMoving(): boolean {
    return this.frame !== 0
  }

  /** Calls the listener at once, and after every change. Returns the function that removes it. */
  readonly listen = (listener: (view: TimelineView) => void): (() => void) =>
    this.shown.listen(listener)

  /** Zooms about the playhead. */
  setScale(scale: number): void {
    if (scale === this.view.scale) return
    this.stop()
    this.shown.value = { ...this.view, scale }
  }

  /** Sets the new length of the project. */
  setLength(seconds: number): void {
    this.length = seconds
    if (this.view.time > seconds) this.jumpTo(seconds)
  }

  /** Ends any movement, and shows this time. */
  jumpTo(time: number): void {
    this.stop()
    this.show(this.limited(time))
  }

  /**
   * The project is playing and has come to this moment. Until the next report, the timeline
   * interpolates by its own clock: in each frame of the screen, however low the frame rate of the
   * video.
   */
  playOn(time: number): void {
    const now = performance.now()
    const start = now - 1000 * time
    this.lastPicture = now
    if (this.isMoving && Math.abs(start - this.playStart) < kPlayTolerance) {
      // Smooths the jitter of the reports with a moving average.
      this.playStart += (start - this.playStart) / 10
      return
    }
    this.stop()
    this.playStart = start
    this.animate((milliseconds) => {
      this.show(this.limited((now + milliseconds - this.playStart) / 1000))
      return now + milliseconds < this.lastPicture + kLongestPicture
    })
  }

  /** Called when a finger comes down. */
  stop(): void {
    cancelAnimationFrame(this.frame)
    this.frame = 0
    this.playStart = Number.NaN
  }

  /** A drag, in pixels. Beyond the ends it resists more and more (rubber banding). */
  pull(distance: number): void {
    if (this.isLocked) return
    this.stop()
    const { time, scale } = this.view
    const wanted = time + distance / scale
    const end = this.limited(wanted)
    const beyond = Math.abs(wanted - end)
    const before = Math.abs(time - this.limited(time))
    if (beyond <= before) this.show(wanted)
    else
      this.show(end + Math.sign(wanted - end) * stretched(before, beyond - before, kReach / scale))
  }

  /**
   * The velocity of a fling in pixels per second. The timeline glides on with inertia, and springs
   * back from beyond its ends.
   */
  release(velocity: number): void {
    if (this.isLocked) return
    this.stop()
    const { time, scale } = this.view
    if (time === this.limited(time)) this.glide(velocity / scale)
    else this.comeBack(velocity / scale)
  }

  /** Scrolls by the pixels of a wheel. */
  roll(distance: number): void {
    if (!this.isLocked) this.jumpTo(this.time + distance / this.view.scale)
  }

  private glide(speed: number) {
    const { time: from, scale } = this.view
    this.animate((milliseconds) => {
      const left = Math.exp(-milliseconds / kGlideTime)
      const time = from + (speed * kGlideTime * (1 - left)) / 1000
      this.show(time)
      if (time === this.limited(time)) return Math.abs(speed * left * scale) > kSlowest
      this.comeBack(speed * left)
      return false
    })
  }

  private comeBack(speed: number) {
    const { time: from, scale } = this.view
    const end = this.limited(from)
    const pull = speed / 1000 + (from - end) / kReturnTime
    this.animate((milliseconds) => {
      const beyond = (from - end + pull * milliseconds) * Math.exp(-milliseconds / kReturnTime)
      const isBack = milliseconds > kReturnTime && Math.abs(beyond * scale) < 0.5
      this.show(isBack ? end : end + beyond)
      return !isBack
    })
  }

  /**
   * Animates for as long as `step`, which is given the milliseconds since the start, returns true.
   */
  private animate(step: (milliseconds: number) => boolean) {
    const start = performance.now()
    const draw = (now: number) => {
      const { frame } = this
      const goesOn = step(Math.max(0, now - start))
      // A listener may have stopped it, or a step has begun another movement.
      if (this.frame === frame) this.frame = goesOn ? requestAnimationFrame(draw) : 0
    }
    this.frame = requestAnimationFrame(draw)
  }

  private show(time: number) {
    if (time !== this.view.time) this.shown.value = { ...this.view, time }
  }

  private limited(time: number) {
    return Math.min(Math.max(time, 0), this.length)
  }
}

/** The rubber-band function: the overscroll after `before` is pulled on by `distance`. */
function stretched(before: number, distance: number, reach: number): number {
  return reach - reach / (1 / (1 - before / reach) + distance / reach)
}
