/** Tells when a view comes into sight and when it goes out of it. */

import {
  Fragment,
  type FragmentInstance,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useRef,
} from 'react'

type OnVisibilityChanged = (isVisible: boolean) => void

const listeners = new WeakMap<FragmentInstance, OnVisibilityChanged>()
let observer: IntersectionObserver | undefined

interface VisibilityDetectorProps {
  /** One element. A hundredth of it must be seen. */
  children: ReactNode
  onVisibilityChanged: OnVisibilityChanged
}

export function VisibilityDetector({ children, onVisibilityChanged }: VisibilityDetectorProps) {
  const view = useRef<FragmentInstance>(null)
  const wasVisible = useRef(false)
  const hear = useEffectEvent((isVisible: boolean) => {
    if (isVisible === wasVisible.current) return
    wasVisible.current = isVisible
    onVisibilityChanged(isVisible)
  })

  useEffect(() => {
    const fragment = view.current
    if (!fragment) return
    observer ??= createObserver()
    const shared = observer
    listeners.set(fragment, (isVisible) => hear(isVisible))
    fragment.observeUsing(shared)
    return () => {
      fragment.unobserveUsing(shared)
      listeners.delete(fragment)
    }
  }, [])

  return <Fragment ref={view}>{children}</Fragment>
}

function createObserver(): IntersectionObserver {
  // `IntersectionObserver` does not report an element in view that gets its size later, so it is
  // observed again.
  const growing = new ResizeObserver((entries) => {
    for (const { target, contentRect } of entries) {
      if (contentRect.width * contentRect.height === 0) continue
      growing.unobserve(target)
      visible.unobserve(target)
      visible.observe(target)
    }
  })
  const visible = new IntersectionObserver(
    (entries) => {
      for (const { target, isIntersecting, boundingClientRect } of entries) {
        if (isIntersecting && boundingClientRect.width * boundingClientRect.height === 0) {
          growing.observe(target)
          continue
        }
        for (const fragment of fragmentsOf(target)) listeners.get(fragment)?.(isIntersecting)
      }
    },
    { threshold: 0.01 },
  )
  return visible
}

/** React lists in this property the fragments that contain the element. */
const fragmentsOf = (element: Element & { reactFragments?: Set<FragmentInstance> }) =>
  element.reactFragments ?? []
