/** An icon whose animation runs once when it appears, and stops at the last frame. */

import { useEffect, useState } from 'react'
import { lastFrame } from '#toolkit/last_frame.ts'
import { reducesMotion } from '#toolkit/motion.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface PlumoAnimatedImageProps {
  /** The address of a GIF without a loop. */
  src: string
  /** The address of a picture to show until the GIF has loaded. */
  still?: string
  size: number
}

export function PlumoAnimatedImage({ src, still, size }: PlumoAnimatedImageProps) {
  // The browser plays a GIF once for each address: a new one makes it start again.
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    let isGone = false
    let made = ''
    const show = async () => {
      const picture = await fetchAnimation(src)
      const isStill = 'ImageDecoder' in window && reducesMotion()
      const shown = isStill ? await lastFrame(picture) : picture
      if (isGone) return
      made = URL.createObjectURL(shown)
      setAddress(made)
    }
    unawaited(show(), `showing ${src}`)
    return () => {
      isGone = true
      URL.revokeObjectURL(made)
    }
  }, [src])
  const shown = address ?? still
  // Without an address the browser would draw the border of a missing picture.
  const visibility = shown ? 'visible' : 'hidden'
  return <img src={shown} alt="" width={size} height={size} style={{ visibility }} />
}

const animations = new Map<string, Promise<Blob>>()

/** Loads an icon ahead of its first use. A failed load is tried again by the next call. */
export function fetchAnimation(src: string): Promise<Blob> {
  const known = animations.get(src)
  if (known) return known
  const fetched = load(src)
  animations.set(src, fetched)
  fetched.catch(() => animations.delete(src))
  return fetched
}

async function load(src: string): Promise<Blob> {
  const response = await fetch(src)
  if (!response.ok) throw new Error(`there is no ${src}: ${response.status}`)
  return response.blob()
}
