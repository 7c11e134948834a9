/** How long the browser is busy with each frame. Measured only while somebody listens. */

import { Observable, share } from 'rxjs'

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
