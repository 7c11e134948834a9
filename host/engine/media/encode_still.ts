/** Scales a photo or video frame down and encodes it as JPEG or, with transparency, PNG. */

import type { VideoSample } from 'mediabunny'
import { canvasFor } from '#host/engine/media/canvas.ts'
import { hasPlainPlanes } from '#host/engine/media/decoded_frame.ts'
import { shrinkFrame } from '#host/engine/media/shrink_frame.ts'
import type { Size } from '#proto/size.ts'

export interface StillSize extends Size {
  /**
   * `cover`: scaled and cropped to exactly this size. `whole`: not cropped, scaled down to the
   * smallest size that covers the box, but never scaled up.
   */
  readonly fit: 'cover' | 'whole'
}

/**
 * The caller may close the picture right after the call. A bitmap is drawn in a tenth of the time that
 * a video frame takes.
 */
export async function encodeStill(
  picture: VideoSample | ImageBitmap,
  box: StillSize,
): Promise<Uint8Array> {
  const isBitmap = picture instanceof ImageBitmap
  const whole = isBitmap ? picture : { width: picture.displayWidth, height: picture.displayHeight }
  const { width, height } = box.fit === 'cover' ? box : sizeOfWhole(whole, box)
  const context = canvasFor({ width, height }, { willReadFrequently: true })
  context.imageSmoothingQuality = 'medium'
  const scale = Math.max(width / whole.width, height / whole.height)
  const [drawnWidth, drawnHeight] = [whole.width * scale, whole.height * scale]
  const [left, top] = [(width - drawnWidth) / 2, (height - drawnHeight) / 2]
  if (isBitmap) context.drawImage(picture, left, top, drawnWidth, drawnHeight)
  else if (scale > 1 / 2 || !hasPlainPlanes(picture)) {
    picture.draw(context, left, top, drawnWidth, drawnHeight)
  } else {
    // What is drawn of a frame stays in the browser's cache for a while, whole and in RGB.
    using small = await shrinkFrame(picture, Math.floor(1 / scale))
    small.draw(context, left, top, drawnWidth, drawnHeight)
  }

  const type = hasAlpha(context) ? 'image/png' : 'image/jpeg'
  const blob = await context.canvas.convertToBlob({ type, quality: 0.85 })
  return new Uint8Array(await blob.arrayBuffer())
}

function sizeOfWhole({ width, height }: Size, box: Size): Size {
  const scale = Math.min(1, Math.max(box.width / width, box.height / height))
  return { width: Math.round(width * scale) || 1, height: Math.round(height * scale) || 1 }
}

function hasAlpha(context: OffscreenCanvasRenderingContext2D): boolean {
  const { width, height } = context.canvas
  const { data } = context.getImageData(0, 0, width, height)
  // The highest byte of a pixel is its alpha. Interpolation leaves edges that are hardly less than
  // opaque.
  return new Uint32Array(data.buffer).some((pixel) => pixel >>> 24 < 250)
}
