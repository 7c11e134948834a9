/** A canvas off the screen, for one picture. */

import type { Size } from '#proto/size.ts'

export function canvasFor({ width, height }: Size, options?: CanvasRenderingContext2DSettings) {
  const context = new OffscreenCanvas(width, height).getContext('2d', options)
  if (!context) throw new Error('there is no memory for a picture')
  return context
}
