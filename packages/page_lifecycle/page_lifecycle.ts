/**
 * Tells the views of a page when it becomes the visible one, when another page or the phone covers
 * it, and when it has been closed. Popups change nothing for the page below.
 */

import { useEffect, useEffectEvent } from 'react'
import { appState } from '#packages/page_lifecycle/app_state.ts'
import type { NavigatorObserver, Route } from '#toolkit/navigator/navigator.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'

export type PageLifecycleChangedReason =
  'didPush' | 'didPushNext' | 'didPop' | 'didPopNext' | 'appResume' | 'appPause'

export interface PageLifecycleObserver {
  /** The first call comes when the view is there. */
  onResume?(reason: PageLifecycleChangedReason): void
  onPause?(reason: PageLifecycleChangedReason): void
  /** The page has been closed, and is animating out. */
  onStop?(): void
}

type Listener = (lifecycle: 'resume' | 'pause' | 'stop', reason: PageLifecycleChangedReason) => void

let pages: readonly Route[] = []
const listeners = new WeakMap<Route, Set<Listener>>()

export const pageNavigatorObserver: NavigatorObserver = {
  didPush: cover,
  didPop(route) {
    uncover(route)
    tell(route, 'stop', 'didPop')
  },
  didRemove: uncover,
  didReplace(route, replaced) {
    cover(route)
    uncover(replaced)
  },
}

appState.listen((state) => {
  const page = pages.at(-1)
  if (!page) return
  console.log(
    `PageLifecycleController notify LifecycleState: AppLifecycleState.${state}, reason: appResume or appPause`,
  )
  if (state === 'resumed') tell(page, 'resume', 'appResume')
  else tell(page, 'pause', 'appPause')
})

export function usePageLifecycle(observer: PageLifecycleObserver): void {
  const { route } = useRoute()
  const onChange = useEffectEvent<Listener>((lifecycle, reason) => {
    if (lifecycle === 'resume') observer.onResume?.(reason)
    else if (lifecycle === 'pause') observer.onPause?.(reason)
    else observer.onStop?.()
  })
  useEffect(() => {
    let current: string | undefined
    const listener: Listener = (lifecycle, reason) => {
      if (lifecycle === current) return
      current = lifecycle
      console.log(
        `PageRouteAware notify LifecycleState: PageLifecycle.${lifecycle}, reason: PageLifecycleChangedReason.${reason}`,
      )
      onChange(lifecycle, reason)
    }
    const ofPage = listeners.get(route) ?? new Set()
    listeners.set(route, ofPage.add(listener))
    // A page may be made late: behind another one, or while the app is in the background.
    if (route !== pages.at(-1)) listener('pause', 'didPushNext')
    else if (appState.value !== 'resumed') listener('pause', 'appPause')
    else listener('resume', 'didPush')
    return () => {
      ofPage.delete(listener)
    }
  }, [route])
}

function cover(route: Route): void {
  if (route.kind === 'popup') return
  const covered = pages.at(-1)
  pages = [...pages, route]
  tell(covered, 'pause', 'didPushNext')
}

function uncover(route: Route): void {
  const wasTop = route === pages.at(-1)
  pages = pages.filter((other) => other !== route)
  // While the app is in the background, the page resumes with the app.
  if (wasTop && appState.value === 'resumed') tell(pages.at(-1), 'resume', 'didPopNext')
}

function tell(page: Route | undefined, ...change: Parameters<Listener>): void {
  const ofPage = page && listeners.get(page)
  for (const listener of [...(ofPage ?? [])]) listener(...change)
}
