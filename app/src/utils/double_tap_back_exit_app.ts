/** Keeps a single touch of the back key from closing the app. */

import { useCallback, useRef } from 'react'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { useBackGuard } from '#toolkit/navigator/use_route.ts'

/** For the bottom page: only a second press within `duration` milliseconds leaves it. */
export function useDoubleTapBackExitApp(duration: number): void {
  const lastPress = useRef(Number.NEGATIVE_INFINITY)
  useBackGuard(
    useCallback(() => {
      const now = performance.now()
      if (now - lastPress.current <= duration) return true
      lastPress.current = now
      showQToast('再次点击退出应用')
      return false
    }, [duration]),
  )
}
