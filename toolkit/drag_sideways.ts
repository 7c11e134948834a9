import type { RefCallback } from 'react'

/** From here on a press of the mouse is no click. */
const slop = 3

/**
 * For the `ref` of a row that scrolls sideways: the mouse drags it, as a finger does. What the press
 * began on gets no click then.
 */
export const dragSideways: RefCallback<HTMLElement> = (row: HTMLElement) => {
  const listening = new AbortController()
  const { signal } = listening
  let press: { readonly clientX: number; readonly scrollLeft: number } | null = null
  row.addEventListener(
    'pointerdown',
    ({ pointerType, button, clientX }) => {
      const isMouse = pointerType === 'mouse' && button === 0
      press = isMouse ? { clientX, scrollLeft: row.scrollLeft } : null
    },
    { signal },
  )
  row.addEventListener(
    'pointermove',
    ({ buttons, clientX, pointerId }) => {
      if (!press || !buttons) return
      const way = press.clientX - clientX
      if (Math.abs(way) > slop) row.setPointerCapture(pointerId)
      if (row.hasPointerCapture(pointerId)) row.scrollLeft = press.scrollLeft + way
    },
    { signal },
  )
  row.addEventListener('dragstart', (event) => event.preventDefault(), { signal })
  return () => listening.abort()
}
