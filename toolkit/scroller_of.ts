/** Finds the scroll container of an element. */
export function scrollerOf(element: Element, axis: 'x' | 'y'): HTMLElement {
  const property = axis === 'x' ? 'overflowX' : 'overflowY'
  // A scroll container that is locked at the moment has hidden overflow, but so do elements that
  // never scroll.
  for (const wanted of [/auto|scroll/, /hidden/]) {
    for (let parent = element.parentElement; parent; parent = parent.parentElement) {
      if (wanted.test(getComputedStyle(parent)[property])) return parent
    }
  }
  throw new Error('The element is not inside a scroller')
}
