/** Paints plain scenes in a worker of its own, one after the other: see `PlainPainter`. */

import { paintBackdrop } from '#host/engine/compositor/software/blurred_backdrop.ts'
import { opaque, type Planes, paintFilm } from '#host/engine/compositor/software/draw_video.ts'
import { paintSheet, type Sheet } from '#host/engine/compositor/software/overlay.ts'
import {
  type ColourTable,
  colourTable,
  type Filter,
} from '#host/engine/compositor/software/packed_lut.ts'
import type { PlainScene } from '#host/engine/compositor/software/simple_scene.ts'
import type { Conversion } from '#host/engine/compositor/yuv_to_rgb.ts'
import type { Size } from '#host/engine/media/canvas.ts'

export interface PlainOrder extends Pick<PlainScene, 'quad' | 'backdrop'> {
  readonly film: VideoFrame
  readonly conversion: Conversion
  readonly size: Size
  /** Only where it is another than before. */
  readonly look?: PlainLook
}

/** What many scenes, one after the other, have in common. */
export interface PlainLook {
  readonly filter: Filter | null
  readonly sheet: Sheet | null
}

/** Kept from one picture to the next: new memory would take longer than some of the work. */
let planes = new Uint8Array()
let pixels = new Int32Array()
let table: ColourTable | null = null
let sheet: Sheet | null = null

self.onmessage = async ({ data }: MessageEvent<PlainOrder>) => {
  try {
    const painted = await paint(data)
    self.postMessage(painted, { transfer: [painted] })
  } catch (error) {
    self.postMessage(error)
  }
}

async function paint({
  film,
  look,
  quad,
  backdrop,
  conversion,
  size,
}: PlainOrder): Promise<VideoFrame> {
  if (look) {
    table = look.filter && colourTable(look.filter)
    sheet = look.sheet
  }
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
  if (backdrop) {
    const covering = { quad: backdrop.quad, conversion, table }
    paintBackdrop(picture, covering, backdrop, pixels, size)
  } else if (!quad.coversFrame) pixels.fill(opaque)
  paintFilm(picture, { quad, conversion, table }, pixels, size)
  const bytes = new Uint8ClampedArray(pixels.buffer)
  if (sheet) paintSheet(sheet, bytes, width)
  return new VideoFrame(bytes, {
    format: 'RGBX',
    codedWidth: width,
    codedHeight: height,
    timestamp,
  })
}
