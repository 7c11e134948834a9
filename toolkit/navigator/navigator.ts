/** The stack of pages and popups. It works without a view; `NavigatorView` shows it. */

import type { ReactNode } from 'react'
import { Notifier } from '#toolkit/notifier.ts'

export interface RouteSettings {
  readonly name: string
  readonly view: ReactNode
  /** Loads the page's code, if it is missing; until then the page below stays visible. */
  readonly load?: (() => Promise<unknown> | undefined) | undefined
  /** Any value, live objects and callbacks too. */
  readonly arguments?: unknown
  /** Popups do not count as the page that the user is on; the page below them does. */
  readonly kind?: 'page' | 'popup'
  /** Hides the routes below. Pages are opaque unless they say otherwise, popups are not. */
  readonly opaque?: boolean
  /** `pop`, `popUntil` and `closeWithPath` stop at this route; only `close` removes it. */
  readonly closesItself?: boolean
  /** Pages come from the right, popups fade in. */
  readonly transition?: 'fromRight' | 'fromBottom' | 'fade' | 'none'
}

/** Asked before the back key closes a page; false keeps the page. */
export type BackGuard = () => boolean | Promise<boolean>

export interface Route extends Required<RouteSettings> {
  readonly id: number
  /** Resolves when the route leaves the stack, with the result that it was closed with. */
  readonly closed: Promise<unknown>
  /** The greatest key is asked first. */
  readonly guards: Map<number, BackGuard>
  /** The element that shows the route; null while there is none. */
  element: HTMLElement | null
}

export interface NavigatorObserver {
  didPush?(route: Route, below: Route | undefined): void
  didPop?(route: Route, below: Route): void
  /** The route was removed from below other routes. */
  didRemove?(route: Route, below: Route): void
  didReplace?(route: Route, replaced: Route): void
}

let routesMade = 0

/** A stack of routes. The bottom route can be replaced, but never closed. */
export class Navigator {
  /** From bottom to top. */
  readonly routes = new Notifier<readonly Route[]>([])
  private readonly fulfil = new WeakMap<Route, (result: unknown) => void>()
  private readonly asked = new Set<Route>()

  constructor(private readonly observers: readonly NavigatorObserver[] = []) {}

  /** The uppermost route, be it a page or a popup. */
  get top(): Route | undefined {
    return this.routes.value.at(-1)
  }

  /** Whether the user is on this page now; popups over it do not count. */
  isInFront(page: Route): boolean {
    return this.routes.value.findLast(({ kind }) => kind === 'page') === page
  }

  /** Resolves when the route has been closed; without a result where it was closed without one. */
  push<Result = unknown>(settings: RouteSettings): Promise<Result | undefined> {
    const route = this.makeRoute(settings)
    const below = this.top
    this.routes.value = [...this.routes.value, route]
    for (const observer of this.observers) observer.didPush?.(route, below)
    return route.closed as Promise<Result | undefined>
  }

  /** Puts a new route in the place of the top one. */
  replace<Result = unknown>(settings: RouteSettings): Promise<Result | undefined> {
    const replaced = this.top
    if (!replaced) return this.push(settings)
    const route = this.makeRoute(settings)
    this.routes.value = [...this.routes.value.slice(0, -1), route]
    this.fulfil.get(replaced)?.(undefined)
    for (const observer of this.observers) observer.didReplace?.(route, replaced)
    return route.closed as Promise<Result | undefined>
  }

  pop(result?: unknown): void {
    if (this.top && !this.top.closesItself) this.close(this.top, result)
  }

  /** Closes this very route, wherever it is in the stack, and once only. */
  close(route: Route, result?: unknown): void {
    const routes = this.routes.value
    const below = routes[routes.indexOf(route) - 1]
    if (!below) return
    const wasTop = route === this.top
    this.routes.value = routes.filter((other) => other !== route)
    this.fulfil.get(route)?.(result)
    for (const observer of this.observers) {
      if (wasTop) observer.didPop?.(route, below)
      else observer.didRemove?.(route, below)
    }
  }

  /** Closes routes from the top until one fits, or only the bottom one is left. */
  popUntil(fits: (route: Route) => boolean): void {
    while (this.routes.value.length > 1) {
      const { top } = this
      if (!top || top.closesItself || fits(top)) return
      this.pop()
    }
  }

  /**
   * Closes this route with all that led to it from the bottom one. What lies above stays: it may be
   * something else that the user has begun. False where the route had been closed before.
   */
  closeWithPath(route: Route): boolean {
    const [, ...path] = this.routes.value.slice(0, this.routes.value.indexOf(route) + 1)
    for (const each of path.reverse()) {
      if (each.closesItself) break
      this.close(each)
    }
    return path.length > 0
  }

  /**
   * For the back key: closes the top route if its guards agree. While they are being asked, further
   * calls do nothing. False where the user would leave the bottom route, and with it the app.
   */
  async maybePop(): Promise<boolean> {
    const route = this.top
    if (!route) return false
    if (this.asked.has(route)) return true
    this.asked.add(route)
    try {
      const guards = [...route.guards].sort(([one], [other]) => other - one)
      for (const [, mayClose] of guards) if (!(await mayClose())) return true
    } finally {
      this.asked.delete(route)
    }
    if (route === this.routes.value[0]) return false
    this.close(route)
    return true
  }

  private makeRoute(settings: RouteSettings): Route {
    const isPage = settings.kind !== 'popup'
    let fulfil = (_result: unknown) => {}
    const closed = new Promise<unknown>((resolve) => {
      fulfil = resolve
    })
    const route: Route = {
      kind: 'page',
      opaque: isPage,
      closesItself: false,
      transition: isPage ? 'fromRight' : 'fade',
      arguments: undefined,
      load: undefined,
      ...settings,
      id: ++routesMade,
      closed,
      guards: new Map(),
      element: null,
    }
    this.fulfil.set(route, fulfil)
    return route
  }
}
