/** Draws a photo or a frame small and encodes it. */

import type { VideoSample } from 'mediabunny'
import { canvasFor, type Size } from '#host/engine/media/canvas.ts'

export interface StillSize extends Size {
  /**
   * `cover`: cut to exactly this size. `whole`: all of the picture, as large as it takes to cover a
   * box of this size, but never larger than it is.
   */
  readonly fit: 'cover' | 'whole'
}

/**
 * The picture is drawn before this returns: it may be closed then. A bitmap is drawn in a tenth of
 * the time that a frame takes.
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
  else picture.draw(context, left, top, drawnWidth, drawnHeight)

  const type = isSeeThrough(context) ? 'image/png' : 'image/jpeg'
  const blob = await context.canvas.convertToBlob({ type, quality: 0.85 })
  return new Uint8Array(await blob.arrayBuffer())
}

function sizeOfWhole({ width, height }: Size, box: Size): Size {
  const scale = Math.min(1, Math.max(box.width / width, box.height / height))
  return { width: Math.round(width * scale) || 1, height: Math.round(height * scale) || 1 }
}

function isSeeThrough(context: OffscreenCanvasRenderingContext2D): boolean {
  const { width, height } = context.canvas
  const { data } = context.getImageData(0, 0, width, height)
  // The last byte of a pixel is how opaque it is. Scaling leaves edges that are hardly less than full.
  return new Uint32Array(data.buffer).some((pixel) => pixel >>> 24 < 250)
}
