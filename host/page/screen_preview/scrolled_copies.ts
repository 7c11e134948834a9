/** Keeps scrolled elements scrolled in the picture, with all that sticks to their edges. */

import type { SnapdomPlugin } from '@zumer/snapdom'

/**
 * The library draws a copy of the page, which no script can scroll. It moves the content of scrolled
 * elements within a box of its own instead: flex items lose their container, and sticky elements
 * their edge. Here the content leaves that box, and the browser scrolls the copy by itself, since
 * there is a point that it has to snap to.
 */
export const scrolledCopies: SnapdomPlugin = {
  name: 'scrolled-copies',
  pure: true,
  afterClone({ nodeMap }) {
    for (const [copy, element] of nodeMap as ReadonlyMap<HTMLElement, Element>) {
      const { scrollLeft, scrollTop } = element
      const box = scrollLeft || scrollTop ? copy.firstElementChild : null
      if (!box) continue
      box.replaceWith(...box.childNodes, snapPoint(scrollLeft, scrollTop))
      copy.style.scrollSnapType = 'both mandatory'
      // The point lies within the content only if the copy is positioned.
      if (getComputedStyle(element).position === 'static') copy.style.position = 'relative'
    }
  },
}

function snapPoint(left: number, top: number): HTMLElement {
  const point = document.createElement('div')
  point.style.cssText = `all: unset; position: absolute; left: ${left}px; top: ${top}px; width: 1px; height: 1px; scroll-snap-align: start`
  return point
}
