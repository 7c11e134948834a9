/**
 * Ignores taps on what has just appeared or still moves: the second of two quick taps, or a tap
 * that was meant for what was there before, must not hit it. No tap is delayed. Drags work at once,
 * and so do keys and screen readers, which click without a pointer.
 */

/** Milliseconds from the first frame on; the two taps of a double tap lie closer together. */
const restTime = 350

/** When an element takes taps again, on the clock of the events. */
const restEnds = new WeakMap<EventTarget, number>()
const motionChecks = new WeakMap<EventTarget, () => boolean>()

/**
 * To be called when the element has appeared, or when its content has moved. Where it may turn out
 * to stand still, `hasMotion` is asked, but only when a pointer comes down.
 */
export function ignoreTaps(element: Element | null, hasMotion = () => true): void {
  if (!element) return
  guardTaps()
  motionChecks.set(element, hasMotion)
  // Ignored until it has been drawn, however long that takes.
  restEnds.set(element, Number.POSITIVE_INFINITY)
  requestAnimationFrame((now) => restEnds.set(element, now + restTime))
}

/** For an element that still moves: ignores taps at least until this time of the events' clock. */
export function ignoreTapsUntil(element: Element, time: number): void {
  restEnds.set(element, Math.max(restEnds.get(element) ?? 0, time))
}

/** Whether a pointer has come down on something that takes no taps yet: it can only drag. */
export const isTapIgnored = (down: Event): boolean =>
  down
    .composedPath()
    .some(
      (target) =>
        down.timeStamp < (restEnds.get(target) ?? 0) && motionChecks.get(target)?.() !== false,
    )

let isGuarding = false

/** Suppresses the clicks of ignored taps, from the first call on. */
function guardTaps(): void {
  if (isGuarding) return
  isGuarding = true
  let isIgnored = false
  const suppress = (event: MouseEvent) => {
    if (!isIgnored || event.detail === 0) return
    event.preventDefault()
    event.stopPropagation()
  }
  window.addEventListener(
    'pointerdown',
    (event) => {
      isIgnored = isTapIgnored(event)
    },
    true,
  )
  // A mouse press would focus a text field, which opens the keyboard.
  window.addEventListener('mousedown', suppress, true)
  window.addEventListener('click', suppress, true)
}
