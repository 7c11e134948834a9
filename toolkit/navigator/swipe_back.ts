/**
 * The swipe from the left edge that closes a page: the finger drags it away from the page below.
 */

export interface SwipeBack {
  mayStart(): boolean
  onStart(): void
  /** `away`: the swipe closes the page. The page stays where the finger has left it. */
  onEnd(away: boolean): void
}

const edgeWidth = 20
/** Pixels per millisecond, on average over the last `flingTime`. */
const flingSpeed = 0.4
/** Long enough for the few pixels that a finger rolls back while it lifts not to count as a fling. */
const flingTime = 100

/** Returns the function that removes the listeners. */
export function listenToSwipeBack(page: HTMLElement, swipe: SwipeBack): () => void {
  const attached = new AbortController()
  let letGo = () => {}
  page.addEventListener(
    'touchstart',
    (event) => {
      const [touch] = event.touches
      if (!touch || event.touches.length > 1) return
      if (touch.clientX - page.getBoundingClientRect().left > edgeWidth || !swipe.mayStart()) return
      letGo = beginDrag(touch, event, page, swipe)
    },
    // Only a listener that may prevent scrolling is asked before the browser scrolls.
    { passive: false, signal: attached.signal },
  )
  return () => {
    attached.abort()
    letGo()
  }
}

/** Returns the function that ends the drag. */
function beginDrag(start: Touch, down: Event, page: HTMLElement, swipe: SwipeBack) {
  const finger = new AbortController()
  const { signal } = finger
  const target = down.target ?? page
  // A busy phone may report the whole way of a quick finger as one move.
  const beginning = { x: start.clientX, time: down.timeStamp }
  const trail = [beginning]
  let dragging = false

  const move = (event: Event) => {
    const [touch] = (event as TouchEvent).touches
    if (!touch) return
    const distance = touch.clientX - start.clientX
    if (!dragging) {
      if (distance <= Math.abs(touch.clientY - start.clientY)) return end(false)
      dragging = true
      swipe.onStart()
    }
    event.preventDefault()
    page.style.transform = `translateX(${Math.max(0, distance)}px)`
    trail.push({ x: touch.clientX, time: event.timeStamp })
  }
  const end = (away: boolean) => {
    if (signal.aborted) return
    finger.abort()
    if (dragging) swipe.onEnd(away)
  }
  const lift = ({ timeStamp }: Event) => {
    const last = trail.at(-1) ?? beginning
    const from = trail.findLast(({ time }) => timeStamp - time >= flingTime) ?? beginning
    const speed = (last.x - from.x) / Math.min(flingTime, timeStamp - from.time)
    const isFlung = Math.abs(speed) > flingSpeed
    end(isFlung ? speed > 0 : last.x - start.clientX > page.clientWidth / 2)
  }
  // On the target itself, which gets the events of its finger also when it has left the document.
  target.addEventListener('touchmove', move, { passive: false, signal })
  target.addEventListener('touchend', lift, { signal })
  target.addEventListener('touchcancel', () => end(false), { signal })
  return () => end(false)
}
