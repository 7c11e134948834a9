import { followMouse } from '#toolkit/mouse_drag.ts'
import { watchWheel } from '#toolkit/wheel_turns.ts'

/** The share of a page by which a drag must move it, to lead to the next one. */
const leastDrag = 0.1

const steps = new Map([
  ['ArrowDown', 1],
  ['PageDown', 1],
  ['ArrowUp', -1],
  ['PageUp', -1],
])

/**
 * For pages one below the other that fingers scroll and that snap into their places: the mouse
 * drags them as well, and its wheel and the arrow keys lead from one to the next. `onPastEnd` hears of
 * each attempt to go on from the last page. Returns the function that ends it.
 */
export function turnPages(pager: HTMLElement, onPastEnd: () => void): () => void {
  const listening = new AbortController()
  const { signal } = listening
  /** The page that it is on its way to. */
  let next: number | null = null
  /** The page that the mouse has in its hand. */
  let held: number | null = null
  const isNewTurn = watchWheel()

  /** Where a finger has touched the last page. */
  let touched: number | null = null

  const place = () => pager.scrollTop / pager.clientHeight
  const currentPage = () => next ?? Math.round(place())
  // Scroll snapping would pull a page out of the hand, and let it jump instead of glide when it is
  // let go.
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
    // At the end the browser has nothing to scroll, and does not tell of the swipe.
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
