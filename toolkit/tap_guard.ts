/**
 * Ignores taps that were meant for something else. A tap shortly after another one, at about the
 * same place, counts only if it hits the same thing. What has just appeared, still moves, or slides
 * below a finger before it is lifted, takes no taps of fingers; a mouse has to travel there first.
 * No tap is delayed. Drags work at once, and so do keys and screen readers, which click without a
 * pointer.
 */

import { frameDrawn } from '#toolkit/frame_drawn.ts'

/**
 * Milliseconds after it has been drawn, in which what has appeared takes no fingers, and after the
 * answer to a tap, in which another one belongs to it.
 */
const restTime = 350
/** How far apart, in pixels, the two taps of a double tap may lie. */
const slop = 30

interface Press {
  readonly pointerId: number
  readonly isMouse: boolean
  readonly clientX: number
  readonly clientY: number
  readonly thing: EventTarget | null
  readonly words: string | undefined
}

/** When elements take taps again, and others than the last tap has hit, on the events' clock. */
const restEnds = new WeakMap<object, number>()
let press: Press | undefined
/** The last press that was a tap and counted. */
let tap: Press | undefined
let isIgnored = false

/** To be called when the element has appeared, or when its content has moved. */
export function ignoreTaps(element: Element | null, time = restTime): void {
  if (element) rest(element, time)
}

/** Whether the latest press counts as no tap: it can only drag. */
export const isTapIgnored = (): boolean => isIgnored

function rest(what: object, time: number): void {
  restEnds.set(what, Number.POSITIVE_INFINITY)
  void frameDrawn().then((now) => restEnds.set(what, now + time))
}

const isResting = (what: object, { timeStamp }: Event) => timeStamp < (restEnds.get(what) ?? 0)

/** The button, link or field that the target of an event belongs to. */
export const controlAt = (target: EventTarget | null): Element | null =>
  target instanceof Element
    ? target.closest('a, button, input, select, textarea, [tabindex="0"]')
    : null

function describe({ target, pointerId, pointerType, clientX, clientY }: PointerEvent): Press {
  const control = controlAt(target)
  // A list may show its next entry in the same elements. A counter stays itself.
  const words = (control?.textContent || control?.parentElement?.textContent)?.replace(
    /\P{L}/gu,
    '',
  )
  const isMouse = pointerType === 'mouse'
  return { pointerId, isMouse, clientX, clientY, thing: control ?? target, words }
}

const isStray = (event: Event): boolean =>
  press !== undefined &&
  tap !== undefined &&
  isResting(tap, event) &&
  Math.hypot(press.clientX - tap.clientX, press.clientY - tap.clientY) < slop &&
  (press.thing !== tap.thing || press.words !== tap.words)

/** Whether something else has slid below the finger since it came down on a control. */
function hasSlidAway({ target, pointerId }: PointerEvent): boolean {
  // The browser itself does this for a mouse.
  if (!press || press.isMouse) return false
  // On a slow phone the next press may come before this click.
  const control = press.pointerId === pointerId ? controlAt(press.thing) : null
  if (!control?.isConnected || !(target instanceof Node)) return false
  return !control.contains(target) && !target.contains(control)
}

function suppress(event: Event): void {
  event.preventDefault()
  event.stopPropagation()
}

// Node has no window.
if ('window' in globalThis) {
  window.addEventListener(
    'pointerdown',
    (event) => {
      press = describe(event)
      isIgnored =
        !press.isMouse &&
        (isStray(event) || event.composedPath().some((target) => isResting(target, event)))
    },
    true,
  )
  window.addEventListener(
    'mousedown',
    (event) => {
      // The browser knows the double clicks of a mouse. Scripts make single ones, however quickly.
      if (press?.isMouse && event.detail > 1) isIgnored = isStray(event)
      // The press would focus a text field, which opens the keyboard.
      if (isIgnored) suppress(event)
    },
    true,
  )
  window.addEventListener(
    'click',
    (event) => {
      if (event.detail === 0) return
      if (isIgnored || hasSlidAway(event)) return suppress(event)
      tap = press
      if (tap) rest(tap, restTime)
    },
    true,
  )
}
