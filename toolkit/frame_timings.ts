/** How long the browser is busy with each frame. Measured only while somebody listens. */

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

/** In milliseconds on the clock of `performance.now()`. */
export interface FrameTiming {
  readonly start: number
  readonly end: number
}

export const frameTimings = new Observable<FrameTiming>((subscriber) => {
  // A message sent from within a frame arrives when the frame is done.
  const { port1: frame, port2: afterFrame } = new MessageChannel()
  const draw = (start: number) => {
    frame.postMessage(start)
    request = requestAnimationFrame(draw)
  }
  let request = requestAnimationFrame(draw)
  afterFrame.onmessage = ({ data: start }) => subscriber.next({ start, end: performance.now() })
  return () => {
    cancelAnimationFrame(request)
    frame.close()
  }
}).pipe(share())

const movements = ['pointermove', 'click', 'keydown', 'wheel', 'scroll', 'animationstart']
/** In milliseconds; longer than any page takes to come or go. */
const restAfter = 1000

/**
 * The frames in which something may have moved. To measure a frame is to have it drawn, which would
 * keep a phone awake that shows a page at rest.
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
