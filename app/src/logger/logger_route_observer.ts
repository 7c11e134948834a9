/** Tells pages when they are shown: as soon as they are there, and each time the user comes back. */

import type { NavigatorObserver, Route } from '#toolkit/navigator/navigator.ts'

type OnShow = () => void

let stack: readonly Route[] = []
const listeners = new WeakMap<Route, Set<OnShow>>()

const topPage = () => stack.findLast(({ kind }) => kind === 'page')

const remove = (route: Route) => {
  stack = stack.filter((other) => other !== route)
}

export const loggerRouteObserver: NavigatorObserver = {
  didPush(route) {
    stack = [...stack, route]
  },
  didPop(route) {
    remove(route)
    const uncovered = topPage()
    if (route.kind === 'popup' || !uncovered) return
    // Where several pages close at once, or the next one opens, the user does not see this one.
    queueMicrotask(() => {
      if (uncovered !== topPage()) return
      for (const onShow of [...(listeners.get(uncovered) ?? [])]) onShow()
    })
  },
  didRemove: remove,
  didReplace(route, replaced) {
    stack = stack.map((other) => (other === replaced ? route : other))
  },
}

/**
 * Calls back at once, and in the order of these calls later. Returns the function that removes the
 * listeners.
 */
export function listenToPageShows(route: Route, onShow: OnShow): () => void {
  const ofRoute = listeners.get(route) ?? new Set()
  listeners.set(route, ofRoute.add(onShow))
  onShow()
  return () => ofRoute.delete(onShow)
}
