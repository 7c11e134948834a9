/** The size of an element as React state, in CSS pixels. */

import { type RefCallback, useCallback, useState } from 'react'
import type { Size } from '#proto/size.ts'

/**
 * For the `ref` of the element, with its size: undefined on the first render, then always the
 * latest. While its page is covered, the element keeps the size that it had.
 */
export function useElementSize(): readonly [RefCallback<HTMLElement>, Size | undefined] {
  const [size, setSize] = useState<Size>()
  const attach = useCallback((element: HTMLElement) => {
    const measure = () => {
      const { clientWidth: width, clientHeight: height } = element
      if (width === 0 && height === 0) return
      setSize((known) =>
        known?.width === width && known.height === height ? known : { width, height },
      )
    }
    measure()
    const resized = new ResizeObserver(measure)
    resized.observe(element)
    return () => resized.disconnect()
  }, [])
  return [attach, size]
}
