/** One route on the screen: its way in and out, its focus, and the finger that takes it away. */

import { useEffectEvent, useLayoutEffect, useMemo, useRef, useState } from 'react'
import { keepStatusBar } from '#toolkit/dark_top.ts'
import { ErrorBoundary } from '#toolkit/error_boundary.tsx'
import { appear, disappear, type Motion } from '#toolkit/motion.ts'
import type { Navigator, Route } from '#toolkit/navigator/navigator.ts'
import styles from '#toolkit/navigator/route_view.module.css'
import { listenToSwipeBack } from '#toolkit/navigator/swipe_back.ts'
import { type RoutePlace, RoutePlaceContext } from '#toolkit/navigator/use_route.ts'
import { ignoreTaps } from '#toolkit/tap_guard.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** A route in motion, on its way in or under a finger, does not hide what lies below. */
export type Phase = 'moving' | 'standing' | 'leaving'

/** The animation of each transition; null for routes that appear at once. */
const transitions: Record<Route['transition'], (Motion & { away: Keyframe }) | null> = {
  fromRight: {
    away: { transform: 'translateX(100%)' },
    duration: 300,
    easing: 'cubic-bezier(0.3, 0.7, 0.1, 1)',
  },
  fromBottom: {
    away: { transform: 'translateY(100%)' },
    duration: 300,
    easing: 'cubic-bezier(0.45, 0, 0.55, 1)',
  },
  fade: { away: { opacity: 0 }, duration: 200 },
  none: null,
}

interface RouteViewProps extends Omit<RoutePlace, 'isInFront' | 'close'> {
  navigator: Navigator
  phase: Phase
  isCovered: boolean
  /**
   * Turns true for a leaving route once no opaque route lies above it, and starts the way out.
   */
  movesOut: boolean
  /** The route gets touches, keys and the focus. */
  isCurrent: boolean
  /**
   * `NavigatorView` ignores this for a leaving route, so an animation that ends late cannot bring
   * it back.
   */
  onPhase: (phase: Phase) => void
  onLeft: () => void
}

export function RouteView({
  navigator,
  route,
  phase,
  isCovered,
  movesOut,
  isCurrent,
  isTop,
  isVisible,
  onPhase,
  onLeft,
}: RouteViewProps) {
  const view = useRef<HTMLDivElement>(null)
  // The element inside this view that had the focus last; it gets it back when the route is
  // current again.
  const focused = useRef<HTMLElement>(null)
  // Started during the first render, so that a page whose code is loaded appears at once.
  const [loading] = useState(() => route.load?.())
  // `load` returns undefined where the code is there already, and then nothing has to be waited
  // for.
  const [isLoaded, setLoaded] = useState(!loading)
  const place = useMemo<RoutePlace>(
    () => ({
      route,
      isTop,
      isVisible,
      // Asks the navigator at the time of the call, so the answer is right even after a wait, when
      // `isTop` from an old render may not be.
      isInFront: () => navigator.isInFront(route),
      close: (result) => navigator.close(route, result),
    }),
    [navigator, route, isTop, isVisible],
  )
  const isBottom = route === navigator.routes.value[0]
  // The finger drags the page sideways, which fits only the transition that comes from the right.
  const canSwipe = isCurrent && !isBottom && route.transition === 'fromRight'

  useLayoutEffect(() => {
    const remember = ({ target }: FocusEvent) => {
      focused.current = target as HTMLElement
    }
    route.element = view.current
    route.element?.addEventListener('focusin', remember)
    return () => {
      route.element?.removeEventListener('focusin', remember)
      route.element = null
    }
  }, [route])

  useLayoutEffect(() => {
    // Also after a failure, which the view shows itself.
    const tell = () => setLoaded(true)
    loading?.then(tell, tell)
  }, [loading])

  useLayoutEffect(() => (isLoaded ? undefined : keepStatusBar()), [isLoaded])

  const transition = transitions[route.transition]
  // Starts from the transition's `away` unless a swipe passes the place where the finger left the
  // page. Without a transition the route stands at once.
  const moveIn = useEffectEvent(async (from = transition?.away) => {
    if (transition && from && view.current) await appear(view.current, from, transition)
    onPhase('standing')
  })
  const moveOut = useEffectEvent(async () => {
    if (transition && view.current) await disappear(view.current, transition.away, transition)
    // Unmounts the route, so it has to wait for the animation.
    onLeft()
  })
  const moveInOnce = useEffectEvent(() => {
    if (phase === 'moving') unawaited(moveIn(), `showing ${route.name}`)
  })
  // Depends on `isLoaded` alone: a swipe also sets the phase to 'moving', and that must not start
  // the entrance again.
  useLayoutEffect(() => {
    if (isLoaded) moveInOnce()
  }, [isLoaded])
  useLayoutEffect(() => {
    if (movesOut) unawaited(moveOut(), `closing ${route.name}`)
  }, [movesOut, route])

  useLayoutEffect(() => {
    const page = view.current
    // Leaves the focus alone where something inside the page has it already.
    if (!isCurrent || !page || page.contains(document.activeElement)) return
    const target = focused.current?.isConnected ? focused.current : page
    // Without `preventScroll` the browser could scroll a page into view that is still outside the
    // screen on its way in.
    target.focus({ preventScroll: true })
  }, [isCurrent])

  useLayoutEffect(() => {
    if (isCurrent && isLoaded) ignoreTaps(view.current)
  }, [isCurrent, isLoaded])

  // A swipe closes the route without asking its guards, so a route that has any cannot be swiped.
  const maySwipe = useEffectEvent(() => phase === 'standing' && route.guards.size === 0)
  // Only a standing opaque route covers those below, so this makes the page below visible under
  // the finger.
  const swipeStarts = useEffectEvent(() => onPhase('moving'))
  const swipeEnds = useEffectEvent((away: boolean) => {
    // The route leaves the stack, its phase becomes 'leaving', and `movesOut` then starts the rest
    // of the way out.
    if (away) return navigator.close(route)
    if (!view.current) return
    const { style } = view.current
    // Read before the style is cleared: the way back begins here, at translateX(120px) for
    // instance, and ends with the phase 'standing'.
    const from = { transform: style.transform }
    style.transform = ''
    unawaited(moveIn(from), `keeping ${route.name}`)
  })
  useLayoutEffect(() => {
    if (!canSwipe || !view.current) return
    // The returned cleanup also ends a drag under way. If another route is pushed meanwhile,
    // `canSwipe` turns false and the page slides back.
    return listenToSwipeBack(view.current, {
      mayStart: () => maySwipe(),
      onStart: () => swipeStarts(),
      onEnd: (away) => swipeEnds(away),
    })
  }, [canSwipe])

  return (
    <RoutePlaceContext value={place}>
      <div
        ref={view}
        className={styles.route}
        data-opaque={route.opaque || undefined}
        hidden={isCovered}
        inert={!isCurrent}
        tabIndex={-1}
      >
        <ErrorBoundary onBack={isBottom ? undefined : () => place.close()}>
          {isLoaded && route.view}
        </ErrorBoundary>
      </div>
    </RoutePlaceContext>
  )
}
