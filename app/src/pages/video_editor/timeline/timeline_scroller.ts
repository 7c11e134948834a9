/**
 * Moves the timeline under a finger: the moment below the playhead, and how wide a second is. It is
 * not the browser's scrolling, which rounds to whole pixels and knows the width of the content only
 * when it has been drawn. Whoever draws something that moves along listens.
 */

import { Notifier } from '#toolkit/notifier.ts'

export interface TimelineView {
  /** Seconds of user time. For a moment it may lie beyond the ends, where a finger has pulled it. */
  readonly time: number
  /** Pixels for each second. */
  readonly scale: number
}

/** Milliseconds in which a gliding timeline loses two thirds of its speed. */
const kGlideTime = 325
/** The same for one that comes back from beyond an end. */
const kReturnTime = 70
/** Pixels per second. */
const kSlowest = 10
/** Milliseconds by which pictures may come early or late before the timeline jumps to them. */
const kPlayTolerance = 100
/** Milliseconds between two pictures; then playing has come to a halt. */
const kLongestPicture = 150
/** Pixels that a finger can pull the timeline beyond its ends. */
const kReach = 120

export class TimelineScroller {
  private readonly shown = new Notifier<TimelineView>({ time: 0, scale: 45 })
  private length = 0
  private frame = 0
  /** When the playing project would have begun, in milliseconds of the page's clock. */
  private playStart = Number.NaN
  private lastPicture = 0
  /** While an edge is being dragged, fingers and wheels do not scroll. */
  isLocked = false

  get view(): TimelineView {
    return this.shown.value
  }

  /** The moment under the playhead, which lies within the project. */
  get time(): number {
    return this.limited(this.view.time)
  }

  get isMoving(): boolean {
    return this.frame !== 0
  }

  /** Each listener is told at once. Returns what ends it. */
  readonly listen = (listener: (view: TimelineView) => void): (() => void) =>
    this.shown.listen(listener)

  /** The moment under the playhead stays there. */
  setScale(scale: number): void {
    if (scale === this.view.scale) return
    this.stop()
    this.shown.value = { ...this.view, scale }
  }

  /** The project has become longer or shorter. */
  setLength(seconds: number): void {
    this.length = seconds
    if (this.view.time > seconds) this.jumpTo(seconds)
  }

  /** Ends any movement. */
  jumpTo(time: number): void {
    this.stop()
    this.show(this.limited(time))
  }

  /**
   * The project is playing and has come to this moment. Until it tells of the next one, the timeline
   * goes on by itself: in each frame of the screen, however seldom there is a new picture.
   */
  playOn(time: number): void {
    const now = performance.now()
    const start = now - 1000 * time
    this.lastPicture = now
    if (this.isMoving && Math.abs(start - this.playStart) < kPlayTolerance) {
      // Pictures come a little early or late; their average tells the time.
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

  /** With a finger, by pixels. The ends give way, and less the further they are pulled. */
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

  /** Pixels per second. The timeline glides on, and comes back from beyond its ends. */
  release(velocity: number): void {
    if (this.isLocked) return
    this.stop()
    const { time, scale } = this.view
    if (time === this.limited(time)) this.glide(velocity / scale)
    else this.comeBack(velocity / scale)
  }

  /** With a wheel, by pixels. */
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

  /** For as long as `step`, which is given the milliseconds since the start, returns true. */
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

/** How far an end gives way that already gave way by `before` and is pulled on by `distance`. */
function stretched(before: number, distance: number, reach: number): number {
  return reach - reach / (1 / (1 - before / reach) + distance / reach)
}
