/** A picture of the web that covers its box. */

import { type ComponentProps, useEffect, useRef } from 'react'
import { webAddress } from '#platform/device_info.ts'

/** Stops loading when the view goes away; a browser would go on, and lists are left quickly. */
export function VyImage({ src, style, ...others }: ComponentProps<'img'> & { src: string }) {
  const view = useRef<HTMLImageElement>(null)
  useEffect(() => {
    const image = view.current
    return () => image?.removeAttribute('src')
  }, [])
  return (
    <img
      alt=""
      {...others}
      ref={view}
      src={webAddress(src)}
      style={{ objectFit: 'cover', ...style }}
    />
  )
}
