/** Calls a page's listeners when the page opens, and each time the user comes back to it. */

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
    // Waits for the end of the navigation: more pages may close, or another one open over this one.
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
 * Calls `onShow` at once, and each time the page is shown again. Returns the function that removes
 * the listener.
 */
export function listenToPageShows(route: Route, onShow: OnShow): () => void {
  const ofRoute = listeners.get(route) ?? new Set()
  listeners.set(route, ofRoute.add(onShow))
  onShow()
  return () => ofRoute.delete(onShow)
}
