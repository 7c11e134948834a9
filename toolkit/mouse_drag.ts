/** The slop: from here on a press is a drag, and no click. */
const slop = 3

interface MouseDrag {
  /** Asked when the button goes down. */
  readonly mayStart?: (target: EventTarget | null) => boolean
  readonly onStart: () => void
  /** How far the mouse is from where it went down. */
  readonly onMove: (way: number) => void
  readonly onEnd?: () => void
}

/**
 * Lets the mouse drag what fingers scroll. A drag sends no click to the element that it began on.
 * Returns the function that removes the listeners.
 */
export function followMouse(element: HTMLElement, axis: 'x' | 'y', drag: MouseDrag): () => void {
  const listening = new AbortController()
  const { signal } = listening
  const placeOf = (event: PointerEvent) => (axis === 'x' ? event.clientX : event.clientY)
  let pressedAt: number | null = null
  let isDragging = false

  const listeners = {
    pointerdown(event: PointerEvent) {
      const isMouse = event.pointerType === 'mouse' && event.button === 0
      pressedAt = isMouse && (drag.mayStart?.(event.target) ?? true) ? placeOf(event) : null
    },
    pointermove(event: PointerEvent) {
      if (pressedAt === null || !event.buttons) return
      const way = placeOf(event) - pressedAt
      if (!isDragging) {
        if (Math.abs(way) <= slop) return
        isDragging = true
        element.setPointerCapture(event.pointerId)
        drag.onStart()
      }
      drag.onMove(way)
    },
    lostpointercapture() {
      if (!isDragging) return
      isDragging = false
      pressedAt = null
      drag.onEnd?.()
    },
    dragstart(event: Event) {
      event.preventDefault()
    },
  }
  for (const [name, listener] of Object.entries(listeners)) {
    element.addEventListener(name, listener as EventListener, { signal })
  }
  return () => listening.abort()
}
