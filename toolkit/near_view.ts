/**
 * Tells when an element enters or leaves the viewport, with some margin (one shared
 * `IntersectionObserver`).
 */

type OnChange = (isNear: boolean) => void

/** Browsers that do not know `scrollMargin` ignore it. */
interface ScrollerOptions extends IntersectionObserverInit {
  readonly scrollMargin: string
}

const options: ScrollerOptions = { scrollMargin: '125px' }
const listeners = new WeakMap<Element, OnChange>()
let shared: IntersectionObserver | undefined

/** Returns the function that unobserves it. */
export function watchNearness(element: Element, onChange: OnChange): () => void {
  shared ??= new IntersectionObserver((entries) => {
    // A slow phone gets several reports on an element at once; the last one is true.
    const latest = new Map(entries.map((entry) => [entry.target, entry]))
    const inOrder = [...latest.values()].sort((one, other) => remoteness(one) - remoteness(other))
    for (const { target, isIntersecting } of inOrder) listeners.get(target)?.(isIntersecting)
  }, options)
  const observer = shared
  listeners.set(element, onChange)
  observer.observe(element)
  return () => {
    listeners.delete(element)
    observer.unobserve(element)
  }
}

/** The distance from the centre of the viewport: what the user looks at is loaded first. */
function remoteness({ boundingClientRect, rootBounds }: IntersectionObserverEntry): number {
  const { top = 0, bottom = 0 } = rootBounds ?? {}
  return Math.abs(boundingClientRect.top + boundingClientRect.bottom - top - bottom)
}
