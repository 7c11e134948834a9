/** Tells the phone whether its status bar lies on something dark. */

import { useLayoutEffect } from 'react'
import { showStatusBarOn } from '#platform/screen.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { unawaited } from '#toolkit/unawaited.ts'

let darkViews = 0
let loadingPages = 0
let isToldDark = false

/** For a view at the top of its page. The phone takes all others for light ones. */
export function useDarkTop(isDark = true): void {
  const { isTop } = useRoute()
  const isShown = isDark && isTop
  useLayoutEffect(() => {
    if (!isShown) return
    darkViews++
    tellSoon()
    return () => {
      darkViews--
      tellSoon()
    }
  }, [isShown])
}

/**
 * For the view of a route: while its page is loading, the one below is still seen, and the phone is
 * told nothing new. Returns the function that ends this.
 */
export function keepStatusBar(): () => void {
  loadingPages++
  return () => {
    loadingPages--
    tellSoon()
  }
}

/** When all views have said what they are: one dark page may follow another. */
function tellSoon(): void {
  queueMicrotask(() => {
    const isDark = darkViews > 0
    if (loadingPages > 0 || isDark === isToldDark) return
    isToldDark = isDark
    unawaited(showStatusBarOn(isDark ? 'dark' : 'light'), 'telling what the status bar lies on')
  })
}
