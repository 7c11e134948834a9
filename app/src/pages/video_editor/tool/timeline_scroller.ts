/**
 * How far the timeline is scrolled, in pixels: the width of the time under the playhead. It is not
 * the browser's scrolling, which rounds to whole pixels and knows the width of the content only when
 * it has been drawn. Whoever shows something that scrolls listens and moves it.
 */

import { Notifier } from '#toolkit/notifier.ts'

/** Milliseconds in which a flying timeline loses two thirds of its speed. */
const kGlideTime = 325
/** The same for one that comes back from beyond an end. */
const kReturnTime = 70
/** Pixels per second. */
const kSlowest = 10
/** How far a finger can pull the timeline beyond its ends. */
const kReach = 120

export class TimelineScroller {
  private readonly position = new Notifier(0)
  private end = 0
  private frame = 0
  /** While an edge is being dragged, fingers and wheels do not scroll. */
  isLocked = false

  /** For a moment it may lie beyond the ends, where the timeline has been pulled. */
  get offset(): number {
    return this.position.value
  }

  /** Each listener is told at once. Returns what ends it. */
  readonly listen = (listener: (offset: number) => void): (() => void) =>
    this.position.listen(listener)

  /** The timeline has become longer or shorter. */
  setLength(width: number): void {
    this.end = width
    if (this.offset > width) this.jumpTo(width)
  }

  /** Ends any movement. Offsets beyond the ends become the ends. */
  jumpTo(offset: number): void {
    this.stop()
    this.position.value = this.limited(offset)
  }

  stop(): void {
    cancelAnimationFrame(this.frame)
    this.frame = 0
  }

  /** With a finger, which feels the ends as a pull. */
  pull(distance: number): void {
    if (this.isLocked) return
    this.stop()
    const beyond = this.offset - this.limited(this.offset)
    const isOutward = beyond * distance > 0
    const grip = isOutward ? Math.max(0, 1 - Math.abs(beyond) / kReach) ** 2 : 1
    this.position.value = this.offset + distance * grip
  }

  /** Pixels per second. The timeline glides on, and comes back from beyond its ends. */
  release(velocity: number): void {
    if (this.isLocked) return
    this.stop()
    if (this.offset === this.limited(this.offset)) this.glide(velocity)
    else this.comeBack(velocity)
  }

  /** With a wheel. */
  roll(distance: number): void {
    if (!this.isLocked) this.jumpTo(this.offset + distance)
  }

  private glide(velocity: number) {
    const from = this.offset
    this.animate((time) => {
      const left = Math.exp(-time / kGlideTime)
      const offset = from + (velocity * kGlideTime * (1 - left)) / 1000
      this.position.value = offset
      if (offset === this.limited(offset)) return Math.abs(velocity * left) > kSlowest
      this.comeBack(velocity * left)
      return false
    })
  }

  private comeBack(velocity: number) {
    const from = this.offset
    const end = this.limited(from)
    const pull = velocity / 1000 + (from - end) / kReturnTime
    this.animate((time) => {
      const beyond = (from - end + pull * time) * Math.exp(-time / kReturnTime)
      const isBack = time > kReturnTime && Math.abs(beyond) < 0.5
      this.position.value = isBack ? end : end + beyond
      return !isBack
    })
  }

  /** For as long as `step`, which is given the milliseconds since the start, returns true. */
  private animate(step: (time: number) => boolean) {
    const start = performance.now()
    const draw = (now: number) => {
      const { frame } = this
      const goesOn = step(Math.max(0, now - start))
      // A listener may have stopped it, or a step has begun another movement.
      if (goesOn && this.frame === frame) this.frame = requestAnimationFrame(draw)
    }
    this.frame = requestAnimationFrame(draw)
  }

  private limited(offset: number) {
    return Math.min(Math.max(offset, 0), this.end)
  }
}
