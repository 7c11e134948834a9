/** Landscape mode, for films in full screen. */

import { useEffect } from 'react'
import { showLandscape } from '#platform/screen.ts'
import { useRoute } from '#toolkit/navigator/use_route.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { type PhoneScreen, phoneScreen, withoutKeyboard } from '#toolkit/screen.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Whether the host has turned the screen itself; a view must not be rotated in it once more. */
export function isLandscape(screen: PhoneScreen): boolean {
  const { width, height } = withoutKeyboard(screen)
  return width > height
}

/** Returns whether the view has to rotate itself while it wants to be in landscape. */
export function useLandscape(isWanted: boolean): boolean {
  const { isTop } = useRoute()
  const isShown = isWanted && isTop
  useEffect(() => {
    if (!isShown) return
    unawaited(showLandscape(true), 'turning the screen')
    return () => unawaited(showLandscape(false), 'turning the screen back')
  }, [isShown])
  return !isLandscape(useNotifier(phoneScreen)) && isWanted
}
