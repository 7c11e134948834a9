/** An icon that moves once when it appears, and then stays as it ends. */

import { useEffect, useState } from 'react'
import { unawaited } from '#toolkit/unawaited.ts'

interface PlumoAnimatedImageProps {
  /** The address of a GIF without a loop. */
  src: string
  size: number
}

export function PlumoAnimatedImage({ src, size }: PlumoAnimatedImageProps) {
  // A GIF that was shown before has ended under its own address; a new one starts it again.
  const [address, setAddress] = useState<string>()
  useEffect(() => {
    let isGone = false
    let made = ''
    const show = async () => {
      const response = await fetch(src)
      const picture = await response.blob()
      const isStill =
        'ImageDecoder' in window && matchMedia('(prefers-reduced-motion: reduce)').matches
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
  // Without an address the browser would draw a frame.
  const visibility = address ? 'visible' : 'hidden'
  return <img src={address} alt="" width={size} height={size} style={{ visibility }} />
}

async function lastFrame(gif: Blob): Promise<Blob> {
  const decoder = new ImageDecoder({ data: await gif.arrayBuffer(), type: gif.type })
  await decoder.tracks.ready
  const frameIndex = (decoder.tracks.selectedTrack?.frameCount ?? 1) - 1
  const { image } = await decoder.decode({ frameIndex })
  const canvas = new OffscreenCanvas(image.displayWidth, image.displayHeight)
  canvas.getContext('2d')?.drawImage(image, 0, 0)
  image.close()
  decoder.close()
  return canvas.convertToBlob()
}
