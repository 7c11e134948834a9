/** Crops and scales video frames to their slot, ready for the encoder. */

import type { VideoSample } from 'mediabunny'
import { canvasFor } from '#host/engine/media/canvas.ts'
import { hasPlainPlanes } from '#host/engine/media/decoded_frame.ts'
import { type Crop, evenPart, placeInSlot } from '#host/engine/media/slot_geometry.ts'
import { drawInSlot, uprightSize } from '#host/engine/media/slot_picture.ts'
import type { Size } from '#proto/size.ts'

/** Gives a function that crops a frame to what the slot shows of it. */
export function frameCropper(slot: Size, crop: Crop) {
  const context = canvasFor(slot, { alpha: false })

  return (picture: VideoSample): VideoFrame => {
    const size = uprightSize(picture)
    const { source, target } = placeInSlot(size, slot, crop)
    if (target.width === slot.width && target.height === slot.height && isPlain(picture)) {
      // Zero-copy crop: the encoder scales the visible rectangle to the size of the slot, faster
      // than a canvas could.
      const whole = picture.toVideoFrame()
      const part = new VideoFrame(whole, { visibleRect: evenPart(source, size) })
      whole.close()
      return part
    }
    context.fillRect(0, 0, slot.width, slot.height)
    drawInSlot(context, picture, crop)
    return new VideoFrame(context.canvas, { timestamp: picture.microsecondTimestamp })
  }
}

/** Whether the frame can be cropped as the decoder gave it. */
function isPlain(picture: VideoSample): boolean {
  const { left, top, width, height } = picture.visibleRect
  return (
    hasPlainPlanes(picture) &&
    picture.rotation === 0 &&
    !picture.flip &&
    left + top === 0 &&
    width === picture.squarePixelWidth &&
    height === picture.squarePixelHeight
  )
}
