/**
 * Touch feedback: marks the button under a finger with `data-pressed`, for style sheets. Under a
 * finger `:active` comes only when it is lifted, or not at all, depending on the web view.
 */

import { isTapIgnored } from '#toolkit/tap_guard.ts'

/** A delay in milliseconds: a finger that moves earlier is scrolling. */
const restTime = 50
/** The shortest time for which the mark is visible, after a short tap too. */
const shownTime = 100
/** The touch slop in pixels; beyond it a finger taps no more. */
const slop = 10

/** Returns the function that removes the listeners. */
export function markPresses(area: Document | HTMLElement): () => void {
  const attached = new AbortController()
  let letGo = () => {}
  const press = (event: Event) => {
    const { target, button } = event as PointerEvent
    const pressed = target instanceof Element && target.closest<HTMLElement>('button, a')
    letGo()
    if (pressed && button === 0) letGo = markPress(event as PointerEvent, pressed)
  }
  area.addEventListener('pointerdown', press, { capture: true, signal: attached.signal })
  return () => {
    attached.abort()
    letGo()
  }
}

/** Returns the function that removes the mark at once. */
function markPress(start: PointerEvent, button: HTMLElement): () => void {
  const listening = new AbortController()
  const options = { capture: true, signal: listening.signal }
  const mark = () => isTapIgnored() || button.setAttribute('data-pressed', '')
  let timer = setTimeout(mark, restTime)
  const end = () => {
    listening.abort()
    clearTimeout(timer)
    button.removeAttribute('data-pressed')
  }
  const move = ({ pointerType, target, clientX, clientY }: PointerEvent) => {
    const hasLeft =
      pointerType === 'mouse'
        ? !button.contains(target as Node)
        : Math.hypot(clientX - start.clientX, clientY - start.clientY) > slop
    if (hasLeft) end()
  }
  const lift = () => {
    listening.abort()
    clearTimeout(timer)
    mark()
    timer = setTimeout(end, shownTime)
  }
  window.addEventListener('pointermove', move, options)
  window.addEventListener('pointerup', lift, options)
  window.addEventListener('pointercancel', end, options)
  return end
}
