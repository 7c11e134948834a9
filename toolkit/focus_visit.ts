import { type RefObject, useLayoutEffect, useState } from 'react'

/**
 * Moves the focus into a view that has opened over others, and back to where it was when the view
 * closes. `onlyIfLost`: for a view beside which others stay in use; it takes the focus only from
 * what it covers.
 */
export function useFocusVisit(
  view: RefObject<HTMLElement | null>,
  isOpen: boolean,
  { onlyIfLost = false } = {},
): void {
  const [visit, setVisit] = useState<{ isOpen: boolean; from: Element | null }>({
    isOpen: false,
    from: null,
  })
  if (isOpen !== visit.isOpen) {
    // Read now: the element loses the focus as soon as it becomes inert.
    setVisit({ isOpen, from: isOpen ? document.activeElement : visit.from })
  }
  const { from } = visit
  useLayoutEffect(() => {
    const focused = document.activeElement
    const isInside = view.current?.contains(focused)
    const isLost = focused === document.body || focused?.closest('[inert]')
    if (isOpen) {
      if (!isInside && (isLost || !onlyIfLost)) view.current?.focus({ preventScroll: true })
      return
    }
    // An element that has taken the focus meanwhile, such as a new page, keeps it.
    if (isInside || isLost) focusNear(from)
  }, [view, isOpen, onlyIfLost, from])
}

/** Focuses the element or, if that cannot take the focus any more, the view around it. */
function focusNear(element: Element | null): void {
  for (let next = element; next instanceof HTMLElement; next = next.parentElement) {
    next.focus({ preventScroll: true })
    if (document.activeElement === next) return
  }
}
