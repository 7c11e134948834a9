/**
 * Gesture recognition on pointer events: tap, double tap, long press, pan and pinch. Areas may be
 * nested: the innermost that can use a gesture wins. A finger that scrolls belongs to the browser.
 * A mouse pinches with Ctrl and its wheel. Nothing renders while a finger moves.
 */

import { type RefCallback, useCallback, useLayoutEffect, useRef } from 'react'
import { controlAt, isTapIgnored } from '#toolkit/tap_guard.ts'

/** x and y count from the corner that the area had when the first finger came down. */
export interface GesturePoint {
  readonly x: number
  readonly y: number
  readonly clientX: number
  readonly clientY: number
}

/** In a pinch, the focal point in the middle between the fingers. */
export interface GestureMove extends GesturePoint {
  /** Since the move before. */
  readonly dx: number
  readonly dy: number
  /** Since the start; exactly 1 with one finger. */
  readonly scale: number
}

export interface GestureEnd {
  /** Pixels per second at the end; 0 where the fingers had come to rest. */
  readonly velocityX: number
  readonly velocityY: number
  /** No finger was lifted: the phone or another gesture has taken it, or the area has gone. */
  readonly isCancelled: boolean
}

/** Every start is followed by one end, also when the area goes away meanwhile. */
export interface GestureHandlers {
  onStart?: ((at: GesturePoint) => void) | undefined
  onMove?: ((move: GestureMove) => void) | undefined
  onEnd?: ((end: GestureEnd) => void) | undefined
}

export interface Gestures {
  /** Taps on buttons, links and fields inside stay theirs. With `onDoubleTap`, 300 ms late. */
  onTap?: ((at: GesturePoint) => void) | undefined
  onDoubleTap?: ((at: GesturePoint) => void) | undefined
  /** Starts when the finger has rested for `after` milliseconds (500). */
  longPress?: (GestureHandlers & { after?: number }) | undefined
  /**
   * With an `axis`, movement across it is left to the browser, which may scroll. A handle that has
   * no other use starts `atOnce`, when the finger comes down, and follows it without a slop.
   */
  pan?: (GestureHandlers & { axis?: 'x' | 'y'; atOnce?: boolean }) | undefined
  /** Ends the pan of the first finger; the finger that stays behind starts a new one. */
  pinch?: GestureHandlers | undefined
  /** The wheel pinches without Ctrl, too: for areas around which nothing scrolls. */
  wheelPinches?: boolean
  /** The wheel turns, along either axis. It scrolls nothing around the area then. */
  onRoll?: ((distance: number) => void) | undefined
}

const longPressTime = 500
const doubleTapTime = 300
const doubleTapDistance = 40
/** The time window over which the velocity of a fling is averaged. */
const velocityTime = 100
const wheelRestTime = 200

/** The touch slop: how far a pointer may stray before the press counts as moved. */
const slopOf = (event: PointerEvent) => (event.pointerType === 'mouse' ? 3 : 10)

/** One press, shared by all nested areas. The first to recognise a gesture captures it. */
interface Press {
  takenBy: GestureArea | null
}

const presses = new WeakMap<Event, Press>()

interface Finger {
  readonly press: Press
  clientX: number
  clientY: number
}

type Motion = 'longPress' | 'pan' | 'pinch'

class GestureArea {
  private readonly fingers = new Map<number, Finger>()
  /** Removes the window's listeners, which exist while fingers are down. */
  private watch = new AbortController()
  private corner = { left: 0, top: 0 }
  /** One finger is down and within the slop: it may still become any gesture. */
  private resting = false
  private restTimer = 0
  private downTime = 0
  /** The last tap, which a second one would make a double tap. */
  private firstTap: { at: GesturePoint; time: number; isTold: boolean } | null = null
  private firstTapTimer = 0
  private active: Motion | null = null
  private handlers: GestureHandlers = {}
  private startSpread = 1
  private middle = { clientX: 0, clientY: 0, spread: 1 }
  private trail: { time: number; clientX: number; clientY: number }[] = []
  private wheelTimer = 0

  constructor(
    private readonly element: HTMLElement,
    private readonly gestures: () => Gestures,
  ) {
    element.addEventListener('pointerdown', this.down)
    element.addEventListener('dragstart', prevent)
    element.style.setProperty('-webkit-user-select', 'none')
    element.style.setProperty('-webkit-touch-callout', 'none')
    this.adapt()
  }

  /**
   * Sets `touch-action`: what the area does not handle stays with the browser, which scrolls
   * smoothly.
   */
  adapt({ pan, longPress, pinch, onRoll } = this.gestures()) {
    const { element } = this
    const scrolling = { none: 'pan-x pan-y', free: 'none', x: 'pan-y', y: 'pan-x' }
    element.style.touchAction = scrolling[pan ? (pan.axis ?? 'free') : 'none']
    const listen = (wanted: unknown) => (wanted ? 'addEventListener' : 'removeEventListener')
    element[listen(longPress)]('contextmenu', prevent)
    element[listen(longPress || pinch)]('touchmove', this.holdPage, { passive: false })
    element[listen(pinch || onRoll)]('wheel', this.roll, { passive: false })
  }

  detach() {
    this.element.removeEventListener('pointerdown', this.down)
    this.element.removeEventListener('dragstart', prevent)
    this.adapt({})
    this.watch.abort()
    this.fingers.clear()
    this.resting = false
    clearTimeout(this.restTimer)
    clearTimeout(this.firstTapTimer)
    this.end()
  }

  /** Keeps the browser from scrolling under a pinch or a long press. */
  private readonly holdPage = (event: Event) => {
    if (this.active) prevent(event)
  }

  private readonly down = (event: PointerEvent) => {
    const press = presses.get(event) ?? { takenBy: null }
    presses.set(event, press)
    if (event.button !== 0 || press.takenBy) return
    // The release of a mouse button outside of the window may send no event.
    this.release(event.pointerId)
    this.dropTaken()
    const { longPress, pan, pinch } = this.gestures()
    if (this.fingers.size === (pinch ? 2 : 1)) return
    this.end()
    this.fingers.set(event.pointerId, { press, clientX: event.clientX, clientY: event.clientY })
    if (this.fingers.size === 2) return this.begin('pinch')

    this.corner = this.element.getBoundingClientRect()
    this.resting = true
    this.downTime = event.timeStamp
    this.trail = [{ time: event.timeStamp, clientX: event.clientX, clientY: event.clientY }]
    clearTimeout(this.firstTapTimer)
    if (longPress) {
      const { after = longPressTime } = longPress
      this.restTimer = window.setTimeout(
        () => {
          this.dropTaken()
          if (this.resting) this.begin('longPress')
        },
        isTapIgnored() ? Math.max(after, longPressTime) : after,
      )
    }
    this.watch = new AbortController()
    const options = { capture: true, signal: this.watch.signal }
    window.addEventListener('pointermove', (moved) => this.move(moved), options)
    window.addEventListener('pointerup', (raised) => this.up(raised), options)
    window.addEventListener('pointercancel', (lost) => this.release(lost.pointerId), options)
    if (pan?.atOnce) this.begin('pan')
  }

  private move(event: PointerEvent) {
    this.dropTaken()
    const finger = this.fingers.get(event.pointerId)
    if (!finger) return
    if (this.resting) {
      const dx = event.clientX - finger.clientX
      const dy = event.clientY - finger.clientY
      const distance = Math.hypot(dx, dy)
      const slop = slopOf(event)
      if (distance <= slop) return
      const along = Math.abs(dx) > Math.abs(dy) ? 'x' : 'y'
      const { pan } = this.gestures()
      if (pan && (pan.axis ?? along) === along) {
        // The movement counts from the edge of the slop on, so that nothing jumps and nothing is
        // lost.
        finger.clientX += (dx * slop) / distance
        finger.clientY += (dy * slop) / distance
        this.begin('pan')
      } else this.stopResting()
    }
    finger.clientX = event.clientX
    finger.clientY = event.clientY
    this.moveMiddle(this.measure(), event.timeStamp)
  }

  private up(event: PointerEvent) {
    this.dropTaken()
    const finger = this.fingers.get(event.pointerId)
    if (!finger) return
    if (this.resting) this.tap(finger, event)
    else if (this.active) swallowClick()
    this.release(event.pointerId, event.timeStamp)
  }

  private tap(finger: Finger, { target, timeStamp, pointerType }: PointerEvent) {
    const { onTap, onDoubleTap } = this.gestures()
    const control = controlAt(target)
    const onControl = control !== this.element && this.element.contains(control)
    if (onControl || !(onTap || onDoubleTap) || isTapIgnored()) return
    finger.press.takenBy = this
    this.resting = false
    clearTimeout(this.restTimer)
    if (pointerType !== 'mouse' && target instanceof Node) tameMouseEvents(target)
    const at = this.pointAt(finger)
    if (!onDoubleTap) return onTap?.(at)
    const first = this.firstTap
    // Time stamps of the events, not of their handling: on a busy phone they arrive late, and all
    // at once.
    if (
      first &&
      this.downTime - first.time < doubleTapTime &&
      Math.hypot(at.x - first.at.x, at.y - first.at.y) < doubleTapDistance
    ) {
      this.firstTap = null
      return onDoubleTap(at)
    }
    this.tellFirstTap()
    this.firstTap = { at, time: timeStamp, isTold: false }
    this.firstTapTimer = window.setTimeout(() => this.tellFirstTap(), doubleTapTime)
  }

  private tellFirstTap() {
    const first = this.firstTap
    if (!first || first.isTold) return
    first.isTold = true
    this.gestures().onTap?.(first.at)
  }

  private stopResting() {
    if (!this.resting) return
    this.resting = false
    clearTimeout(this.restTimer)
    this.tellFirstTap()
    this.firstTap = null
  }

  /** Drops presses that another area has captured. */
  private dropTaken() {
    for (const [id, { press }] of this.fingers) {
      if (press.takenBy && press.takenBy !== this) this.release(id)
    }
  }

  private release(id: number, time?: number) {
    if (!this.fingers.delete(id)) return
    if (this.fingers.size === 0) this.watch.abort()
    this.stopResting()
    this.end(time)
    if (this.fingers.size === 1 && this.gestures().pan) this.begin('pan')
  }

  private begin(motion: Motion) {
    this.stopResting()
    for (const { press } of this.fingers.values()) press.takenBy = this
    this.active = motion
    this.middle = this.measure()
    this.startSpread = this.middle.spread
    this.currentHandlers().onStart?.(this.pointAt(this.middle))
  }

  private moveMiddle(middle: GestureArea['middle'], time: number) {
    const { clientX, clientY, spread } = middle
    const dx = clientX - this.middle.clientX
    const dy = clientY - this.middle.clientY
    this.middle = middle
    this.trail = this.trail.filter((passed) => time - passed.time < velocityTime)
    this.trail.push({ time, clientX, clientY })
    if (!this.active) return
    const scale = spread / this.startSpread
    this.currentHandlers().onMove?.({ ...this.pointAt(middle), dx, dy, scale })
  }

  /** `liftTime`: when the fingers were lifted; undefined for a cancelled gesture. */
  private end(liftTime?: number) {
    clearTimeout(this.wheelTimer)
    const time = liftTime ?? performance.now()
    const recent = this.trail.filter((passed) => time - passed.time < velocityTime)
    this.trail = []
    if (!this.active) return
    const handlers = this.currentHandlers()
    this.active = null
    const [first, last] = [recent[0], recent.at(-1)]
    const seconds = first && last ? (last.time - first.time) / 1000 : 0
    const velocity = (axis: 'clientX' | 'clientY') =>
      first && last && seconds > 0 ? (last[axis] - first[axis]) / seconds : 0
    handlers.onEnd?.({
      velocityX: velocity('clientX'),
      velocityY: velocity('clientY'),
      isCancelled: liftTime === undefined,
    })
  }

  /** The latest handlers; the previous ones where a render has removed them during the gesture. */
  private currentHandlers(): GestureHandlers {
    if (this.active) this.handlers = this.gestures()[this.active] ?? this.handlers
    return this.handlers
  }

  private measure() {
    const [one, other = one] = this.fingers.values()
    if (!one || !other) return this.middle
    return {
      clientX: (one.clientX + other.clientX) / 2,
      clientY: (one.clientY + other.clientY) / 2,
      spread: Math.hypot(one.clientX - other.clientX, one.clientY - other.clientY) || 1,
    }
  }

  private pointAt({ clientX, clientY }: { clientX: number; clientY: number }): GesturePoint {
    return { x: clientX - this.corner.left, y: clientY - this.corner.top, clientX, clientY }
  }

  private readonly roll = (event: Event) => {
    if (!(event instanceof WheelEvent) || event.defaultPrevented) return
    const { pinch, wheelPinches, onRoll } = this.gestures()
    if (!event.ctrlKey && onRoll) {
      event.preventDefault()
      const { deltaX, deltaY } = event
      onRoll(Math.abs(deltaX) > Math.abs(deltaY) ? deltaX : deltaY)
      return
    }
    if (!pinch || !(event.ctrlKey || wheelPinches)) return
    event.preventDefault()
    if (this.fingers.size > 0) return
    const { clientX, clientY } = event
    if (!this.active) {
      this.corner = this.element.getBoundingClientRect()
      this.middle = { clientX, clientY, spread: 1 }
      this.begin('pinch')
    }
    // Clamped: a trackpad sends many small deltas, a wheel few big ones.
    const step = Math.max(-25, Math.min(25, event.deltaY))
    this.moveMiddle(
      { clientX, clientY, spread: this.middle.spread * 0.99 ** step },
      event.timeStamp,
    )
    clearTimeout(this.wheelTimer)
    this.wheelTimer = window.setTimeout(() => this.end(performance.now()), wheelRestTime)
  }
}

function prevent(event: Event) {
  if (event.cancelable) event.preventDefault()
}

/** Suppresses the click that the browser sends after a mouse drag. */
function swallowClick() {
  const swallow = (event: Event) => {
    event.preventDefault()
    event.stopPropagation()
  }
  window.addEventListener('click', swallow, { capture: true, once: true })
  setTimeout(() => window.removeEventListener('click', swallow, true))
}

/**
 * The browser sends the mouse events of a finger after its tap, to whatever lies there by then. A
 * text field that the tap has opened must keep the focus, and with it the keyboard: the press would
 * take it away. A button that the tap has opened, such as one to undo it, must not get the click.
 */
function tameMouseEvents(tapped: Node) {
  const focused = document.activeElement
  const press = (event: MouseEvent) => {
    prevent(event)
    // As without a gesture: a tap beside a text field closes the keyboard.
    if (focused instanceof HTMLElement && !focused.contains(tapped)) focused.blur()
  }
  const over = new AbortController()
  const options = { capture: true, signal: over.signal }
  const check = (event: MouseEvent) => {
    over.abort()
    const isFinger = event.detail > 0
    if (!isFinger || (event.target instanceof Node && event.target.contains(tapped))) return
    event.preventDefault()
    event.stopPropagation()
  }
  window.addEventListener('mousedown', press, options)
  window.addEventListener('click', check, options)
  window.addEventListener('pointerdown', () => over.abort(), options)
}

/** For the `ref` of an element. The handlers may change with every render. */
export function useGestures(gestures: Gestures): RefCallback<HTMLElement> {
  const latest = useRef(gestures)
  const area = useRef<GestureArea>(null)
  useLayoutEffect(() => {
    latest.current = gestures
    area.current?.adapt()
  })
  return useCallback((element: HTMLElement) => {
    const attached = new GestureArea(element, () => latest.current)
    area.current = attached
    return () => {
      area.current = null
      attached.detach()
    }
  }, [])
}
