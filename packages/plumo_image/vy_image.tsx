/** A picture of the web that covers its box; where it is missing, the box stays plain. */

import { type ComponentProps, useLayoutEffect, useMemo, useRef } from 'react'
import { goesThroughPhone, notYet, showFetched } from '#packages/plumo_image/fetched_pictures.ts'
import {
  expectPicture,
  nothing,
  pictureHasCome,
  showMissing,
} from '#packages/plumo_image/missing_pictures.ts'
import { webAddress } from '#platform/device_info.ts'

type VyImageProps = ComponentProps<'img'> & { readonly src: string }

/**
 * `onError` tells that the picture is missing, also where its reply was lost; it may still come.
 *
 * Another address has an element of its own: a browser shows the old picture until the new one is
 * there.
 */
export const VyImage = (props: VyImageProps) => <Picture key={props.src} {...props} />

/**
 * Stops loading when the view goes away; a browser would go on, and lists are left quickly. That
 * must happen while the element is still in the document: changed later, it would keep its whole
 * page in memory.
 */
function Picture({ src, style, onLoad, onError, ...others }: VyImageProps) {
  const view = useRef<HTMLImageElement>(null)
  const isFetched = useMemo(() => goesThroughPhone(src), [src])
  useLayoutEffect(() => {
    const image = view.current
    return () => image?.removeAttribute('src')
  }, [])
  useLayoutEffect(() => {
    const { current: image } = view
    if (!image) return undefined
    return isFetched ? showFetched(image, src) : expectPicture(image)
  }, [isFetched, src])
  return (
    <img
      alt=""
      {...others}
      ref={view}
      src={isFetched ? notYet : webAddress(src)}
      onLoad={(event) => {
        const { currentTarget: image } = event
        if (!image.src.startsWith(nothing)) pictureHasCome(image)
        if (image.src === nothing) onError?.(event)
        if (image.src !== notYet) onLoad?.(event)
      }}
      onError={({ currentTarget }) => showMissing(currentTarget)}
      style={{ objectFit: 'cover', ...style }}
    />
  )
}
