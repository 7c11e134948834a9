/** Hooks with which a view reads and closes its own route. */

import { createContext, useContext, useLayoutEffect, useState } from 'react'
import type { BackGuard, Route } from '#toolkit/navigator/navigator.ts'

export interface RoutePlace {
  readonly route: Route
  /** No other page lies over it, and no other tab of its page is selected; popups do not count. */
  readonly isTop: boolean
  /** No opaque route lies over it, and no other tab of its page is selected. */
  readonly isVisible: boolean
  /**
   * Whether the user is on this page now, in whichever tab, to be asked after a wait. A page that
   * closes is mounted until it is out of sight.
   */
  readonly isInFront: () => boolean
  /** Closes this very route, and once only. */
  readonly close: (result?: unknown) => void
}

export const RoutePlaceContext = createContext<RoutePlace | null>(null)

export function useRoute(): RoutePlace {
  const place = useContext(RoutePlaceContext)
  if (!place) throw new Error('This view is not on a route')
  return place
}

let guardsMade = 0

/** Asks before the back key closes the page, the innermost view first. */
export function useBackGuard(mayClose: BackGuard | null): void {
  const { guards } = useRoute().route
  // Parents render before their children: an inner guard has the greater key.
  const [key] = useState(() => ++guardsMade)
  useLayoutEffect(() => {
    if (!mayClose) return
    guards.set(key, mayClose)
    return () => {
      guards.delete(key)
    }
  }, [guards, key, mayClose])
}
