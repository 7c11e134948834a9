import { type RefCallback, useCallback, useLayoutEffect, useRef } from 'react'
import type { AppState } from '#app/redux/state/app_state.ts'
import { store } from '#app/redux/store.ts'

/**
 * For elements that follow the playhead or a finger: `draw` writes styles into the element whenever
 * the store changes, without rendering.
 */
export function useLiveElement<View extends HTMLElement>(
  draw: (element: View, state: AppState) => void,
): RefCallback<View> {
  const latest = useRef(draw)
  const drawn = useRef<View>(null)
  useLayoutEffect(() => {
    latest.current = draw
    if (drawn.current) draw(drawn.current, store.getState())
  })
  return useCallback((element: View) => {
    drawn.current = element
    const unsubscribe = store.subscribe(() => latest.current(element, store.getState()))
    return () => {
      drawn.current = null
      unsubscribe()
    }
  }, [])
}
