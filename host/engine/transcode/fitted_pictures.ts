/** Makes the pictures of a film ready for the encoder of its slot. */

import type { VideoSample } from 'mediabunny'
import { type Crop, evenPart, placeInSlot, type Size } from '#host/engine/transcode/slot_crop.ts'
import { canvasFor, drawInSlot, uprightSize } from '#host/engine/transcode/slot_picture.ts'
import { frameTurner } from '#host/engine/transcode/turned_frame.ts'

/** Gives a function that makes a frame of what the slot shows of a picture, one at a time. */
export function pictureFitter(slot: Size, crop: Crop) {
  const turned = frameTurner()
  const context = canvasFor(slot, { alpha: false })

  return async (picture: VideoSample): Promise<VideoFrame> => {
    const upright = uprightSize(picture)
    const { source, target } = placeInSlot(upright, slot, crop)
    if (target.width === slot.width && target.height === slot.height && isPlain(picture)) {
      // The encoder brings the part to the size of the slot, faster than anything else here could.
      const lying = picture.toVideoFrame()
      const whole = picture.rotation ? await turned(lying, picture.rotation) : lying
      const part = new VideoFrame(whole, { visibleRect: evenPart(source, upright) })
      whole.close()
      lying.close()
      return part
    }
    context.fillRect(0, 0, slot.width, slot.height)
    drawInSlot(context, picture, crop)
    return new VideoFrame(context.canvas, { timestamp: picture.microsecondTimestamp })
  }
}

/** Whether the picture can be cut, and turned, as the decoder gave it. */
function isPlain(picture: VideoSample): boolean {
  const { left, top, width, height } = picture.visibleRect
  return (
    picture.format === 'I420' &&
    !picture.flip &&
    left + top === 0 &&
    width === picture.squarePixelWidth &&
    height === picture.squarePixelHeight &&
    (picture.rotation === 0 || (width % 8) + (height % 8) === 0)
  )
}
