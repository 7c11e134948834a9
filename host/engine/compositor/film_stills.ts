/** Stills of films, as the preview shows them but without fades: a cover is never black. */

import { type Film, withoutFades } from '#host/engine/compositor/film.ts'
import { FilmDrawer } from '#host/engine/compositor/film_drawer.ts'
import { canvasFor } from '#host/engine/media/canvas.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import type { Size } from '#proto/size.ts'

/** Milliseconds for which the decoders stay open: stills are mostly requested in groups. */
const idleTimeout = 2000

let drawer: FilmDrawer | null = null
let rest: ReturnType<typeof setTimeout> | undefined
const orders = new SerialQueue()

/**
 * A PNG of exactly this size, cropped to the centre where the aspect ratios differ. Rejects when
 * its turn comes after `signal` has aborted.
 */
export function drawFilmStill(
  film: Film,
  seconds: number,
  size: Size,
  signal?: AbortSignal,
): Promise<Uint8Array> {
  return orders.run(async () => {
    signal?.throwIfAborted()
    clearTimeout(rest)
    drawer ??= new FilmDrawer(new OffscreenCanvas(1, 1))
    try {
      return await encode(await drawCovering(drawer, film, seconds, size), size)
    } finally {
      rest = setTimeout(() => drawer?.rest(), idleTimeout)
    }
  })
}

async function drawCovering(drawer: FilmDrawer, film: Film, seconds: number, size: Size) {
  const { canvas } = drawer
  const scale = Math.max(size.width / film.size.width, size.height / film.size.height)
  canvas.width = Math.round(film.size.width * scale) || 1
  canvas.height = Math.round(film.size.height * scale) || 1
  await drawer.draw(withoutFades(film), seconds, true)
  return canvas
}

async function encode(whole: OffscreenCanvas, size: Size): Promise<Uint8Array> {
  const [width, height] = [Math.round(size.width) || 1, Math.round(size.height) || 1]
  let still = whole
  if (whole.width !== width || whole.height !== height) {
    const context = canvasFor({ width, height })
    context.drawImage(whole, (width - whole.width) / 2, (height - whole.height) / 2)
    still = context.canvas
  }
  const picture = await still.convertToBlob({ type: 'image/png' })
  return new Uint8Array(await picture.arrayBuffer())
}
