const stopsOfTab = 'a[href], button, input, select, textarea, [tabindex]'

/**
 * A focus trap, for the Tab key: it leads from the last focusable element of the dialog to the
 * first one, and back with Shift.
 */
export function trapFocus(dialog: HTMLElement, event: KeyboardEvent): void {
  const stops = [...dialog.querySelectorAll<HTMLElement>(stopsOfTab)].filter(
    (stop) => stop.tabIndex >= 0 && !stop.matches(':disabled, [inert] *') && stop.checkVisibility(),
  )
  if (event.shiftKey) stops.reverse()
  const { activeElement } = document
  const isOnWay = stops.slice(0, -1).some((stop) => stop === activeElement)
  if (isOnWay) return
  event.preventDefault()
  const [next = dialog] = stops
  next.focus()
}
