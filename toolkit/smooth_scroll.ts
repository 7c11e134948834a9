/** Smooth scrolling by the app itself. What slides under the finger meanwhile takes no taps. */

import { ignoreTaps, ignoreTapsUntil } from '#toolkit/tap_guard.ts'

/** Milliseconds without a scroll event after which a scroller stands still. */
const scrollPause = 100
/** Milliseconds; browsers take less for any distance. */
const longestScroll = 1500

export function scrollSmoothly(
  scroller: Element | null | undefined,
  to: { left?: number; top?: number },
): void {
  if (!scroller) return
  let hasMoved = false
  ignoreTaps(scroller, () => hasMoved || !isAt(scroller, to))
  const onScroll = () => {
    hasMoved = true
    ignoreTapsUntil(scroller, performance.now() + scrollPause)
  }
  scroller.addEventListener('scroll', onScroll, { signal: AbortSignal.timeout(longestScroll) })
  scroller.scrollTo({ ...to, behavior: 'smooth' })
}

/** Whether the scroller stands there, or as near as it gets. */
function isAt(scroller: Element, to: { left?: number; top?: number }): boolean {
  const { scrollLeft, scrollTop, scrollWidth, scrollHeight, clientWidth, clientHeight } = scroller
  const { left = scrollLeft, top = scrollTop } = to
  const x = Math.max(0, Math.min(left, scrollWidth - clientWidth))
  const y = Math.max(0, Math.min(top, scrollHeight - clientHeight))
  return Math.hypot(x - scrollLeft, y - scrollTop) < 1
}

/** Scrolls a row sideways so that the item is in its middle, or as near as it gets. */
export function centreInRow(
  row: HTMLElement | null,
  item: Element | null | undefined,
  behavior: 'smooth' | 'instant',
): void {
  if (!row || !(item instanceof HTMLElement)) return
  const left = item.offsetLeft - (row.clientWidth - item.offsetWidth) / 2
  if (behavior === 'smooth') scrollSmoothly(row, { left })
  else row.scrollTo({ left, behavior })
}
