import { followMouse } from '#toolkit/mouse_drag.ts'
import { watchWheel } from '#toolkit/wheel_turns.ts'

/** The fraction of a page's height by which a drag must move it to turn it. */
const leastDrag = 0.1

const steps = new Map([
  ['ArrowDown', 1],
  ['PageDown', 1],
  ['ArrowUp', -1],
  ['PageUp', -1],
])

/**
 * Turns the snapping pages of a vertical scroller by mouse drag, wheel and arrow keys; fingers
 * scroll it anyway. `onPastEnd` is called for each attempt to go past the last page. Returns the
 * function that removes the listeners.
 */
export function turnPages(pager: HTMLElement, onPastEnd: () => void): () => void {
  const listening = new AbortController()
  const { signal } = listening
  /** The page that is being scrolled to. */
  let next: number | null = null
  /** The page that the mouse is dragging. */
  let held: number | null = null
  const isNewTurn = watchWheel()

  /** The position at which a finger has touched the last page, in pixels. */
  let touched: number | null = null

  const place = () => pager.scrollTop / pager.clientHeight
  const currentPage = () => next ?? Math.round(place())
  // Scroll snapping would work against the drag, and skip the animation after it.
  const setSnapping = (isOn: boolean) => {
    pager.style.scrollSnapType = isOn ? '' : 'none'
  }
  const lastPage = () => Math.round(pager.scrollHeight / pager.clientHeight) - 1
  const isAtEnd = () => place() > lastPage() - 0.01
  const goTo = (page: number) => {
    const last = lastPage()
    if (page > last && isAtEnd()) onPastEnd()
    next = Math.max(0, Math.min(page, last))
    pager.scrollTo({ top: next * pager.clientHeight, behavior: 'smooth' })
    if (Math.abs(place() - next) < 0.001) rest()
  }
  const rest = () => {
    next = null
    setSnapping(true)
  }

  const listeners = {
    // At its end the scroller does not move, and no scroll event tells of the swipe.
    touchstart({ touches: [finger, ...others] }: TouchEvent) {
      touched = finger && !others.length && isAtEnd() ? finger.clientY : null
    },
    touchend({ changedTouches: [finger] }: TouchEvent) {
      if (touched === null || !finger || !isAtEnd()) return
      if (touched - finger.clientY > leastDrag * pager.clientHeight) onPastEnd()
      touched = null
    },
    scrollend() {
      if (held === null) rest()
    },
    wheel(event: WheelEvent) {
      if (event.ctrlKey) return
      event.preventDefault()
      if (isNewTurn(event)) goTo(currentPage() + Math.sign(event.deltaY))
    },
    keydown(event: KeyboardEvent) {
      const step = steps.get(event.key)
      if (!step) return
      event.preventDefault()
      goTo(currentPage() + step)
    },
  }
  for (const [name, listener] of Object.entries(listeners)) {
    pager.addEventListener(name, listener as EventListener, { signal, passive: false })
  }
  const endDrags = followMouse(pager, 'y', {
    mayStart: (target) => !(target instanceof Element && target.closest('button, [role="slider"]')),
    onStart() {
      held = currentPage()
      setSnapping(false)
    },
    onMove(way) {
      if (held !== null) pager.scrollTop = held * pager.clientHeight - way
    },
    onEnd() {
      if (held === null) return
      const page = held
      held = null
      const way = place() - page
      goTo(Math.abs(way) < leastDrag ? page : page + Math.sign(way))
    },
  })
  return () => {
    listening.abort()
    endDrags()
  }
}
