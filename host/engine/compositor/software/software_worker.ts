/** Renders simple scenes in a worker of its own, one after the other: see `SoftwarePainter`. */

import { paintBackdrop } from '#host/engine/compositor/software/blurred_backdrop.ts'
import {
  type ColourLook,
  ColourTable,
  opaque,
} from '#host/engine/compositor/software/colour_table.ts'
import { drawVideo, type Planes } from '#host/engine/compositor/software/draw_video.ts'
import { blendOverlay, type Overlay } from '#host/engine/compositor/software/overlay.ts'
import type { SimpleScene } from '#host/engine/compositor/software/simple_scene.ts'
import type { Size } from '#host/engine/media/canvas.ts'

export interface PaintJob extends Pick<SimpleScene, 'quad' | 'backdrop'> {
  readonly film: VideoFrame
  readonly size: Size
  /** Only where it has changed. */
  readonly look?: SharedLook
}

/** What consecutive scenes have in common. */
export interface SharedLook {
  readonly colours: ColourLook
  readonly sheet: Overlay | null
}

/** Reused buffers: allocating new ones takes longer than some of the work. */
let planes = new Uint8Array()
let pixels = new Int32Array()
let colours: ColourTable | null = null
let sheet: Overlay | null = null

self.onmessage = async ({ data }: MessageEvent<PaintJob>) => {
  try {
    const painted = await paint(data)
    self.postMessage(painted, { transfer: [painted] })
  } catch (error) {
    self.postMessage(error)
  }
}

async function paint({ film, look, quad, backdrop, size }: PaintJob): Promise<VideoFrame> {
  if (look) sheet = look.sheet
  if (look && look.colours.key !== colours?.look.key) colours = new ColourTable(look.colours)
  if (!colours) throw new Error('the first frame tells no colours')
  const { width, height } = size
  if (pixels.length !== width * height) pixels = new Int32Array(width * height)
  const length = film.allocationSize()
  if (planes.length < length) planes = new Uint8Array(length)
  const layout = await film.copyTo(planes)
  const { visibleRect, timestamp } = film
  film.close()
  const picture: Planes = {
    width: visibleRect?.width ?? 0,
    height: visibleRect?.height ?? 0,
    bytes: planes,
    layout,
  }
  if (backdrop) paintBackdrop(picture, backdrop, colours, pixels, size)
  else if (!quad.coversFrame) pixels.fill(opaque)
  drawVideo(picture, quad, colours, pixels, size)
  const bytes = new Uint8ClampedArray(pixels.buffer)
  if (sheet) blendOverlay(sheet, bytes, width)
  return new VideoFrame(bytes, {
    format: 'RGBX',
    codedWidth: width,
    codedHeight: height,
    timestamp,
  })
}
