/** The duration of each frame. Measured only while there are subscribers. */

import {
  debounceTime,
  defer,
  exhaustMap,
  fromEvent,
  merge,
  Observable,
  share,
  startWith,
  takeUntil,
} from 'rxjs'
import { whenFree } from '#platform/when_free.ts'

/**
 * In milliseconds on the clock of `performance.now()`. A frame ends when the main thread is idle
 * after drawing it, at the latest when the next one starts.
 */
export interface FrameTiming {
  readonly start: number
  readonly end: number
}

export const frameTimings = new Observable<FrameTiming>((subscriber) => {
  let started: number | null = null
  const endFrame = (end: number) => {
    if (started === null) return
    const timing = { start: started, end }
    started = null
    subscriber.next(timing)
  }
  const draw = (start: number) => {
    endFrame(start)
    // The last subscriber may have got what it wanted.
    if (subscriber.closed) return
    started = start
    whenFree(() => endFrame(performance.now()))
    request = requestAnimationFrame(draw)
  }
  let request = requestAnimationFrame(draw)
  return () => {
    cancelAnimationFrame(request)
    started = null
  }
}).pipe(share())

const movements = ['pointermove', 'click', 'keydown', 'wheel', 'scroll', 'animationstart']
/** In milliseconds; longer than any page takes to come or go. */
const restAfter = 1000

/**
 * The frames in which something may have moved. `requestAnimationFrame` forces a frame to be drawn,
 * which would keep a phone awake that shows a page at rest.
 */
export const movingFrameTimings = defer(() => {
  const options = { capture: true, passive: true }
  const movement = merge(...movements.map((type) => fromEvent(window, type, options))).pipe(
    startWith(null),
    share(),
  )
  const rest = movement.pipe(startWith(null), debounceTime(restAfter))
  return movement.pipe(exhaustMap(() => frameTimings.pipe(takeUntil(rest))))
})
