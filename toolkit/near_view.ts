/** Tells when an element comes near the part of the page that the user sees, and when it leaves. */

type OnChange = (isNear: boolean) => void

/** Browsers that do not know the margin within scrollers leave it out. */
interface ScrollerOptions extends IntersectionObserverInit {
  readonly scrollMargin: string
}

const options: ScrollerOptions = { scrollMargin: '125px' }
const listeners = new WeakMap<Element, OnChange>()
let shared: IntersectionObserver | undefined

/** Returns what ends it. */
export function watchNearness(element: Element, onChange: OnChange): () => void {
  shared ??= new IntersectionObserver((entries) => {
    const inOrder = entries.toSorted((one, other) => remoteness(one) - remoteness(other))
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

/** What the user looks at is told before what lies at the edges, or beyond them. */
function remoteness({ boundingClientRect, rootBounds }: IntersectionObserverEntry): number {
  const { top = 0, bottom = 0 } = rootBounds ?? {}
  return Math.abs(boundingClientRect.top + boundingClientRect.bottom - top - bottom)
}
