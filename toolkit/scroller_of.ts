/** Finds the element whose scrolling moves this one. */
export function scrollerOf(element: Element, axis: 'x' | 'y'): HTMLElement {
  const property = axis === 'x' ? 'overflowX' : 'overflowY'
  // A scroller that is locked at the moment hides its overflow, but so do others that never scroll.
  for (const wanted of [/auto|scroll/, /hidden/]) {
    for (let parent = element.parentElement; parent; parent = parent.parentElement) {
      if (wanted.test(getComputedStyle(parent)[property])) return parent
    }
  }
  throw new Error('The element is not inside a scroller')
}
