/** Draws a photo or a frame small and encodes it. */

export interface StillSize {
  readonly width: number
  readonly height: number
  /**
   * `cover`: cut to exactly this size. `whole`: all of the picture, as large as it takes to cover a
   * box of this size, but never larger than it is.
   */
  readonly fit: 'cover' | 'whole'
}

export interface Picture {
  readonly width: number
  readonly height: number
  draw(
    context: OffscreenCanvasRenderingContext2D,
    ...place: [x: number, y: number, width: number, height: number]
  ): void
}

/** The picture is drawn before this returns: it may be closed then. */
export async function encodeStill(picture: Picture, size: StillSize): Promise<Uint8Array> {
  const [width, height] =
    size.fit === 'cover' ? [size.width, size.height] : wholeSize(picture, size)
  const canvas = new OffscreenCanvas(width, height)
  const context = canvas.getContext('2d', { willReadFrequently: true })
  if (!context) throw new Error('there is no memory for a picture')
  context.imageSmoothingQuality = 'medium'
  const scale = Math.max(width / picture.width, height / picture.height)
  const [drawnWidth, drawnHeight] = [picture.width * scale, picture.height * scale]
  const [left, top] = [(width - drawnWidth) / 2, (height - drawnHeight) / 2]
  picture.draw(context, left, top, drawnWidth, drawnHeight)

  const type = isSeeThrough(context) ? 'image/png' : 'image/jpeg'
  const blob = await canvas.convertToBlob({ type, quality: 0.85 })
  return new Uint8Array(await blob.arrayBuffer())
}

function wholeSize(picture: Picture, box: StillSize): [width: number, height: number] {
  const scale = Math.min(1, Math.max(box.width / picture.width, box.height / picture.height))
  return [Math.round(picture.width * scale) || 1, Math.round(picture.height * scale) || 1]
}

function isSeeThrough(context: OffscreenCanvasRenderingContext2D): boolean {
  const { width, height } = context.canvas
  const { data } = context.getImageData(0, 0, width, height)
  // The last byte of a pixel is how opaque it is. Scaling leaves edges that are hardly less than full.
  return new Uint32Array(data.buffer).some((pixel) => pixel >>> 24 < 250)
}
