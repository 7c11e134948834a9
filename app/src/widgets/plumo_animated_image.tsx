/** An icon that moves once when it appears, and then stays as it ends. */

import { useEffect, useRef } from 'react'
import { unawaited } from '#toolkit/unawaited.ts'

interface PlumoAnimatedImageProps {
  /** The address of a GIF without a loop. */
  src: string
  size: number
}

export function PlumoAnimatedImage({ src, size }: PlumoAnimatedImageProps) {
  const view = useRef<HTMLImageElement>(null)
  useEffect(() => {
    let isGone = false
    // A GIF that was shown before has ended under its own address; a new one starts it again.
    let address = ''
    const show = async () => {
      const response = await fetch(src)
      const picture = await response.blob()
      const isStill = matchMedia('(prefers-reduced-motion: reduce)').matches
      const shown = isStill ? await lastFrame(picture) : picture
      if (isGone || !view.current) return
      address = URL.createObjectURL(shown)
      view.current.src = address
    }
    unawaited(show(), `showing ${src}`)
    return () => {
      isGone = true
      URL.revokeObjectURL(address)
    }
  }, [src])
  return <img ref={view} alt="" width={size} height={size} />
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
