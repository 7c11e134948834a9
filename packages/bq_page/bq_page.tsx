/**
 * Reports the lifecycle of each named page to the app's monitors: created, visible, focused, and
 * back.
 */

import { type ReactNode, useLayoutEffect, useState } from 'react'
import type { MonitoredPage, PageMonitor } from '#packages/bq_perf_base/index.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'

export interface BQPageObserver extends PageMonitor {
  /** The page is on top and takes input. */
  onPageFocus?(): void
  onPageUnFocus?(): void
}

let observers: readonly BQPageObserver[] = []

/** Called once, at start-up. */
export function observePages(...monitors: readonly BQPageObserver[]): void {
  observers = monitors
}

/** The steps from a new page to a focused one, each with its reverse. */
const steps = [
  { up: 'onPageInit', down: 'onPageDestroy' },
  { up: 'onPageAppear', down: 'onPageDisappear' },
  { up: 'onPageFocus', down: 'onPageUnFocus' },
] as const

const status = { destroyed: 0, init: 1, visible: 2, focus: 3 } as const

class PageStatus implements MonitoredPage {
  readonly pageInfo: { readonly name: string }
  private current = 0

  constructor(name: string) {
    this.pageInfo = { name }
  }

  /** Takes every step in between. */
  goTo(next: number): void {
    const { current } = this
    this.current = next
    for (const { up } of steps.slice(current, next)) this.tell(up)
    for (const { down } of steps.slice(next, current).reverse()) this.tell(down)
  }

  private tell(event: keyof BQPageObserver): void {
    for (const observer of observers) {
      try {
        observer[event]?.(this)
      } catch (error) {
        reportError(error)
      }
    }
  }
}

export function BQPage({ name, children }: { name: string; children: ReactNode }) {
  const { isTop, isVisible } = useRoute()
  const state = useNotifier(appState)
  const [page] = useState(() => new PageStatus(name))

  const isSeen = isVisible && state !== 'paused'
  const isUsed = isSeen && isTop && state === 'resumed'
  const next = isUsed ? status.focus : isSeen ? status.visible : status.init
  useLayoutEffect(() => page.goTo(next), [page, next])
  useLayoutEffect(() => () => page.goTo(status.destroyed), [page])
  return children
}
