/** A thumbnail that covers its box. It is made when its place comes near the screen. */

import { useLayoutEffect, useRef, useState } from 'react'
import styles from '#app/pages/media/pictures/native_image.module.css'
import { smallPictures } from '#app/pages/media/pictures/small_pictures.ts'
import { watchNearness } from '#toolkit/near_view.ts'
import type { PictureSource } from '#toolkit/picture_cache.ts'

interface NativeImageProps {
  image: PictureSource
  className?: string | undefined
  /** Whether the picture is still made when the user has scrolled on before that. */
  staysWanted?: boolean
  /** Called if the phone cannot make the picture. */
  onFailure?: () => void
}

export const NativeImage = (props: NativeImageProps) => <Picture key={props.image.key} {...props} />

function Picture({ image, className = '', staysWanted, onFailure }: NativeImageProps) {
  const view = useRef<HTMLImageElement>(null)
  const [settings] = useState({ image, options: { staysWanted: staysWanted ?? false, onFailure } })

  useLayoutEffect(() => {
    const { image, options } = settings
    const element = view.current
    if (!element) return
    let leave: (() => void) | undefined
    const show = (url: string) => {
      element.src = url
    }
    const come = () => {
      leave ??= smallPictures.show(image, show, options)
    }
    if (smallPictures.urlOf(image.key)) come()
    const stopWatching = watchNearness(element, (isNear) => {
      if (isNear) return come()
      // A picture that has loaded stays.
      if (element.src) return
      leave?.()
      leave = undefined
    })
    return () => {
      stopWatching()
      leave?.()
    }
  }, [settings])

  return <img ref={view} className={`${styles.picture} ${className}`} alt="" decoding="async" />
}
