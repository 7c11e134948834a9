/** Renders simple scenes in a worker of its own, one after the other: see `SoftwarePainter`. */

import { paintBackdrop } from '#host/engine/compositor/software/blurred_backdrop.ts'
import {
  type ColourLook,
  ColourTable,
  opaque,
} from '#host/engine/compositor/software/colour_table.ts'
import { drawVideo, type Planes } from '#host/engine/compositor/software/draw_video.ts'
import { mixInto } from '#host/engine/compositor/software/mix.ts'
import { blendOverlay, type Overlay } from '#host/engine/compositor/software/overlay.ts'
import type { SimpleFilm, SimpleScene } from '#host/engine/compositor/software/simple_scene.ts'
import { yuvFrame } from '#host/engine/film_writer/yuv_frame.ts'
import { isFirefox } from '#host/engine/firefox.ts'
import type { Size } from '#proto/size.ts'

export interface PaintedFilm extends Pick<SimpleFilm, 'quad' | 'backdrop'> {
  readonly frame: VideoFrame
}

export interface PaintJob extends Pick<SimpleScene, 'progress' | 'fade'> {
  readonly films: readonly PaintedFilm[]
  readonly size: Size
  /** Only where it has changed. */
  readonly look?: SharedLook
}

/** The look that consecutive scenes share. */
export interface SharedLook {
  /** One for each film. */
  readonly colours: readonly ColourLook[]
  readonly sheet: Overlay | null
}

/** Reused buffers: allocating new ones takes longer than some of the work. */
let planes = new Uint8Array()
let pixels = new Int32Array()
/**
 * Holds the second film during a cross-fade, then the plain colour of a fade; both are mixed into
 * `pixels`.
 */
let mixed = new Int32Array()
/**
 * Kept between messages: a job without a look is painted with the last one.
 */
let colours: readonly ColourTable[] = []
let sheet: Overlay | null = null

// Handlers can interleave at each `await`, and all jobs write to the same buffers. So a job may
// come only after the answer to the one before, as the queue of `PaintWorker` ensures.
self.onmessage = async ({ data }: MessageEvent<PaintJob>) => {
  try {
    const painted = await paint(data)
    self.postMessage(painted, { transfer: [painted] })
  } catch (error) {
    self.postMessage(error)
  }
}

async function paint({ films, progress, fade, look, size }: PaintJob): Promise<VideoFrame> {
  if (look) {
    sheet = look.sheet
    colours = tablesFor(look.colours)
  }
  const { width, height } = size
  if (pixels.length !== width * height) {
    pixels = new Int32Array(width * height)
    mixed = new Int32Array(width * height)
  }
  const timestamp = films[0]?.frame.timestamp ?? 0
  for (const [index, film] of films.entries()) {
    await paintFilm(film, colours[index], index === 0 ? pixels : mixed, size)
    if (index > 0) mixInto(pixels, mixed, progress)
  }
  // -1 has all bits set: opaque white. At an opacity of 0.25 the weight is 64 of 256, which turns
  // a black pixel into 64 in each channel.
  if (fade) mixInto(pixels, mixed.fill(fade.colour === 'white' ? -1 : opaque), fade.opacity)
  // A view of the same memory, so overlays are blended into `pixels`. They come after the fade,
  // which therefore does not dim them.
  const bytes = new Uint8ClampedArray(pixels.buffer)
  if (sheet) blendOverlay(sheet, bytes, width)
  // The constructor copies the bytes, so the next job may overwrite `pixels`.
  const frame = new VideoFrame(bytes, {
    format: 'RGBX',
    codedWidth: width,
    codedHeight: height,
    timestamp,
  })
  return isFirefox ? yuvFrame(frame) : frame // here several are converted at a time
}

/** Reuses the tables, and the colours that they know, while one film fades into the next. */
function tablesFor(looks: readonly ColourLook[]): readonly ColourTable[] {
  const tables = new Map(colours.map((table) => [table.look.key, table]))
  return looks.map((look) => {
    const table = tables.get(look.key) ?? new ColourTable(look)
    // Films of equal look share a table this way. Tables that are not asked for are dropped: from
    // A to B the lists are [A], [A, B] and [B], and B keeps its colours.
    tables.set(look.key, table)
    return table
  })
}

async function paintFilm(
  { frame: decoded, quad, backdrop }: PaintedFilm,
  table: ColourTable | undefined,
  target: Int32Array,
  size: Size,
): Promise<void> {
  if (!table) throw new Error('the first frame tells no colours')
  const frame = await yuvFrame(decoded)
  const length = frame.allocationSize()
  if (planes.length < length) planes = new Uint8Array(length)
  const layout = await frame.copyTo(planes)
  // Read before `close`, after which it is null.
  const { visibleRect } = frame
  frame.close()
  const picture: Planes = {
    width: visibleRect?.width ?? 0,
    height: visibleRect?.height ?? 0,
    bytes: planes,
    layout,
  }
  // The target still holds an earlier picture, which would show beside a film that leaves room.
  if (backdrop) paintBackdrop(picture, backdrop, table, target, size)
  else if (!quad.coversFrame) target.fill(opaque)
  drawVideo(picture, quad, table, target, size)
}
