/** Smooth scrolling by the app itself. What slides under the finger meanwhile takes no taps. */

import { ignoreTaps } from '#toolkit/tap_guard.ts'

/** Milliseconds without a scroll event after which a scroller stands still. */
const scrollPause = 100
/** Milliseconds; browsers take less for any distance. */
const longestScroll = 1500

export function scrollSmoothly(
  scroller: Element | null | undefined,
  to: { left?: number; top?: number },
): void {
  if (!scroller) return
  const onScroll = () => ignoreTaps(scroller, scrollPause)
  scroller.addEventListener('scroll', onScroll, { signal: AbortSignal.timeout(longestScroll) })
  scroller.scrollTo({ ...to, behavior: 'smooth' })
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
