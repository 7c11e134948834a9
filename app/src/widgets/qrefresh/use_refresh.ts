/** Hooks that connect a list, its header and its footer with their `RefreshArea`. */

import { type RefCallback, useCallback, useLayoutEffect, useRef, useState } from 'react'
import { type EdgeSettings, RefreshArea, type Side } from '#app/widgets/qrefresh/refresh_area.ts'

/** The refresh area of a list in any scroller, for its scroll direction. */
export function useRefresh(direction: 'x' | 'y' = 'y'): RefreshArea {
  return useState(() => new RefreshArea(direction))[0]
}

/** For the `ref` of a header or footer. */
export function useEdge(
  area: RefreshArea,
  side: Side,
  settings: EdgeSettings,
): RefCallback<HTMLElement> {
  const latest = useRef(settings)
  useLayoutEffect(() => {
    latest.current = settings
  })
  return useCallback(
    (element: HTMLElement) => area.addEdge(side, element, () => latest.current),
    [area, side],
  )
}
