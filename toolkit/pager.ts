/** The position and the animations of a row of pages (a carousel). `SwipePager` shows it. */

import { reducesMotion } from '#toolkit/motion.ts'
import { Notifier } from '#toolkit/notifier.ts'

/** In milliseconds. */
const settleTime = 300
/** Pixels per second, from which on a swipe counts as a fling. */
const flingSpeed = 400

export const indexInLoop = (place: number, count: number) => ((place % count) + count) % count

export class Pager {
  /**
   * Changes with every movement, with a fraction between two pages; in a loop it counts on beyond
   * the last one. Listeners write styles.
   */
  readonly position: Notifier<number>
  /** The index of the page that is nearest to the middle. */
  readonly page: Notifier<number>
  /** The index of the page that came to rest last. */
  readonly settled: Notifier<number>
  /** True from the first movement of a finger, or of the pager itself, until the page rests. */
  isMoving = false
  /** The position at which the pager rests, or to which it is moving. */
  private goal: number
  private count = Number.POSITIVE_INFINITY
  private loops = false
  private frame = 0
  private dragStart = 0
  private dragged = 0

  constructor(start = 0) {
    this.position = new Notifier(start)
    this.page = new Notifier(start)
    this.settled = new Notifier(start)
    this.goal = start
  }

  /** In a loop it takes the shorter way, and forwards where both are equal. */
  goTo(index: number, isAnimated = true): void {
    const here = Math.round(this.position.value)
    this.travel(this.loops ? here + this.shortestWay(index) : this.bounded(index), isAnimated)
  }

  /** Turns by one page: 1 forwards, -1 backwards. */
  turn(step: number): void {
    this.travel(this.bounded(this.goal + step))
  }

  /** For the view: sets the number of pages. */
  fit(count: number, loops: boolean): void {
    this.count = count
    this.loops = loops && count > 1
    const place = this.bounded(Math.round(this.position.value))
    if (!this.isMoving && count > 0) this.rest(place)
  }

  /** The three steps of a drag, for the view. */
  grab(): void {
    cancelAnimationFrame(this.frame)
    this.isMoving = true
    this.dragStart = Math.round(this.position.value)
    this.dragged = this.position.value
  }

  /** Rubber banding: beyond the first and the last page it follows less. */
  drag(pages: number): void {
    this.dragged += pages
    const within = this.bounded(this.dragged)
    this.move(within + (this.dragged - within) / 3)
  }

  release(pixelsPerSecond: number): void {
    const { value: place } = this.position
    let wanted = Math.round(place)
    if (pixelsPerSecond < -flingSpeed) wanted = Math.ceil(place)
    if (pixelsPerSecond > flingSpeed) wanted = Math.floor(place)
    // One page for each swipe.
    const step = Math.max(-1, Math.min(1, wanted - this.dragStart))
    this.glide(this.bounded(this.dragStart + step))
  }

  private travel(to: number, isAnimated = true) {
    const way = to - Math.round(this.position.value)
    // Only the last step is seen: the pages on the way need not exist.
    if (Math.abs(way) > 1) this.move(to - Math.sign(way))
    if (isAnimated && !reducesMotion()) this.glide(to)
    else this.rest(to)
  }

  private glide(to: number) {
    cancelAnimationFrame(this.frame)
    this.goal = to
    const from = this.position.value
    this.isMoving = true
    const start = performance.now()
    const step = (now: number) => {
      const left = 1 - Math.min(1, Math.max(0, now - start) / settleTime)
      if (left > 0) {
        this.move(to + (from - to) * left ** 3)
        this.frame = requestAnimationFrame(step)
      } else this.rest(to)
    }
    this.frame = requestAnimationFrame(step)
  }

  private rest(place: number) {
    cancelAnimationFrame(this.frame)
    this.goal = place
    this.isMoving = false
    this.move(place)
    this.settled.value = this.indexOf(place)
  }

  private move(place: number) {
    this.position.value = place
    this.page.value = this.indexOf(this.bounded(Math.round(place)))
  }

  private indexOf(place: number) {
    return this.loops ? indexInLoop(place, this.count) : place
  }

  private bounded(place: number) {
    return this.loops ? place : Math.max(0, Math.min(this.count - 1, place))
  }

  private shortestWay(index: number) {
    const forwards = this.indexOf(index - Math.round(this.position.value))
    return forwards > this.count / 2 ? forwards - this.count : forwards
  }
}
