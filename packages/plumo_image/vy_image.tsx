/** A picture of the web that covers its box; where it is missing, the box stays plain. */

import { type ComponentProps, useLayoutEffect, useRef } from 'react'
import { webAddress } from '#platform/device_info.ts'

/** One transparent pixel, in place of the browser's sign for what is missing. */
const nothing = 'data:image/gif;base64,R0lGODlhAQABAAAAACH5BAEKAAEALAAAAAABAAEAAAICTAEAOw=='

/**
 * Stops loading when the view goes away; a browser would go on, and lists are left quickly. That
 * must happen while the element is still in the document: changed later, it would keep its whole
 * page in memory.
 */
export function VyImage({ src, style, ...others }: ComponentProps<'img'> & { src: string }) {
  const view = useRef<HTMLImageElement>(null)
  useLayoutEffect(() => {
    const image = view.current
    return () => image?.removeAttribute('src')
  }, [])
  return (
    <img
      alt=""
      {...others}
      ref={view}
      src={webAddress(src)}
      onError={({ currentTarget }) => {
        currentTarget.src = nothing
      }}
      style={{ objectFit: 'cover', ...style }}
    />
  )
}
