import type { RefCallback } from 'react'
import { followMouse } from '#toolkit/mouse_drag.ts'

/** For the `ref` of a row that scrolls sideways: the mouse drags it, as a finger does. */
export const dragSideways: RefCallback<HTMLElement> = (row: HTMLElement) => {
  let from = 0
  return followMouse(row, 'x', {
    onStart() {
      from = row.scrollLeft
      // Scroll snapping would make the row jump from one snap position to the next.
      row.style.scrollSnapType = 'none'
    },
    onMove(way) {
      row.scrollLeft = from - way
    },
    onEnd() {
      row.style.scrollSnapType = ''
    },
  })
}
