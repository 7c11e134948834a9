/**
 * Pull gestures on a scroller, by finger or mouse. Touch events continue while the browser scrolls;
 * pointer events are cancelled then, and serve the mouse.
 */

export interface Place {
  readonly clientX: number
  readonly clientY: number
}

export interface Puller {
  down(at: Place): void
  /** Returns whether the list is being pulled: the browser then neither scrolls nor clicks. */
  move(at: Place): boolean
  up(isCancelled: boolean): void
}

/** Returns the function that removes the listeners. */
export function listenToPulls(scroller: HTMLElement, puller: Puller): () => void {
  const attached = new AbortController()
  const { signal } = attached
  /** The pointer of the press, until the browser starts to scroll with it. */
  let pointerId: number | undefined
  let isPulling = false

  const move = (at: Place) => {
    const wasPulling = isPulling
    isPulling = puller.move(at)
    // Captures the pointer, so that buttons below it get no click.
    if (isPulling && !wasPulling && pointerId !== undefined) scroller.setPointerCapture(pointerId)
  }

  const touch = (start: TouchEvent) => {
    const [first] = start.changedTouches
    if (!first || !start.target || start.touches.length > 1) return
    const finger = new AbortController()
    const options = { signal: AbortSignal.any([signal, finger.signal]), passive: false }
    puller.down(first)
    const { overflow } = scroller.style
    let isHeld = false
    /**
     * Stops a scroll that has begun. It cannot be prevented, but there can be nothing to scroll.
     */
    const hold = (held: boolean) => {
      if (held === isHeld) return
      isHeld = held
      scroller.style.overflow = held ? 'hidden' : overflow
    }
    const onTouch = (event: TouchEvent) => {
      const at = [...event.changedTouches].find(({ identifier }) => identifier === first.identifier)
      if (!at) return
      if (event.type === 'touchmove') {
        move(at)
        if (isPulling && event.cancelable) event.preventDefault()
        hold(isPulling && !event.cancelable)
        return
      }
      finger.abort()
      isPulling = false
      hold(false)
      puller.up(event.type === 'touchcancel')
    }
    // The target still receives its touch events after it has been removed from the document.
    start.target.addEventListener('touchmove', onTouch as EventListener, options)
    start.target.addEventListener('touchend', onTouch as EventListener, options)
    start.target.addEventListener('touchcancel', onTouch as EventListener, options)
  }

  const press = (event: PointerEvent) => {
    if (!event.isPrimary || event.button !== 0) return
    pointerId = event.pointerId
    if (event.pointerType === 'mouse') puller.down(event)
  }
  const drag = (event: PointerEvent) => {
    if (event.pointerType !== 'mouse' || event.pointerId !== pointerId) return
    // A mouse button that is released outside of the list sends no event here.
    if (event.buttons === 0) release(event)
    else move(event)
  }
  const release = (event: PointerEvent) => {
    if (event.pointerId !== pointerId) return
    pointerId = undefined
    if (event.pointerType !== 'mouse') return
    isPulling = false
    puller.up(event.type === 'pointercancel')
  }

  // The browser waits for touch listeners only if they are not passive.
  scroller.addEventListener('touchstart', touch, { signal, passive: false })
  scroller.addEventListener('pointerdown', press, { signal })
  scroller.addEventListener('pointermove', drag, { signal })
  scroller.addEventListener('pointerup', release, { signal })
  scroller.addEventListener('pointercancel', release, { signal })
  scroller.addEventListener('dragstart', (event) => event.preventDefault(), { signal })
  return () => attached.abort()
}
