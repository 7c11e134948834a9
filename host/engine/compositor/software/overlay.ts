/** Composites the still overlays of a film into one bitmap, cropped to the part that they fill. */

import { quadOf } from '#host/engine/compositor/quad.ts'
import type { Layer } from '#host/engine/compositor/scene.ts'
import { visibleBounds } from '#host/engine/compositor/visible_bounds.ts'
import { canvasFor } from '#host/engine/media/canvas.ts'
import { readBitmap } from '#host/engine/media/photo_file.ts'
import type { Rectangle } from '#host/engine/media/slot_geometry.ts'
import type { Size } from '#proto/size.ts'

export interface Overlay {
  /** In pixels of what is painted. */
  readonly place: Rectangle
  /** RGBA, with a byte for each channel. */
  readonly pixels: Uint8ClampedArray
}

/** `frame` is the size in which the scene places its layers, `size` the one that is painted. */
export async function drawOverlay(
  layers: readonly Layer[],
  frame: Size,
  size: Size,
): Promise<Overlay | null> {
  if (layers.length === 0) return null
  const context = canvasFor(size, { willReadFrequently: true })
  for (const layer of layers) {
    const picture = await readBitmap(layer.picture.path).catch(() => null)
    // A file that has gone leaves nothing behind.
    if (picture) drawLayer(context, layer, picture, frame)
    picture?.close()
  }
  const whole = context.getImageData(0, 0, size.width, size.height)
  const place = visibleBounds(whole)
  const { x, y, width, height } = place
  return width ? { place, pixels: context.getImageData(x, y, width, height).data } : null
}

function drawLayer(
  context: OffscreenCanvasRenderingContext2D,
  layer: Layer,
  picture: ImageBitmap,
  frame: Size,
): void {
  const { width, height } = picture
  const { place, part } = quadOf(layer, { width, height, rotation: 0, flip: false }, frame)
  const { canvas } = context
  const [rightX = 0, rightY = 0, , downX = 0, downY = 0, , startX = 0, startY = 0] = place
  context.setTransform(
    ...([(rightX * canvas.width) / 2, (-rightY * canvas.height) / 2] as const),
    ...([(downX * canvas.width) / 2, (-downY * canvas.height) / 2] as const),
    ...([((startX + 1) * canvas.width) / 2, ((1 - startY) * canvas.height) / 2] as const),
  )
  const [seenWidth = 0, , , , seenHeight = 0, , left = 0, top = 0] = part
  context.drawImage(
    picture,
    ...([left * width, top * height, seenWidth * width, seenHeight * height] as const),
    ...([0, 0, 1, 1] as const),
  )
}

/** Alpha blending over a frame of that width. */
export function blendOverlay(
  { place, pixels }: Overlay,
  frame: Uint8ClampedArray,
  width: number,
): void {
  let from = 0
  for (let y = place.y; y < place.y + place.height; y++) {
    let to = (y * width + place.x) * 4
    for (let x = 0; x < place.width; x++, from += 4, to += 4) {
      const opacity = (pixels[from + 3] as number) / 255
      if (opacity === 0) continue
      for (let colour = 0; colour < 3; colour++) {
        const below = frame[to + colour] as number
        frame[to + colour] = below + ((pixels[from + colour] as number) - below) * opacity
      }
    }
  }
}
