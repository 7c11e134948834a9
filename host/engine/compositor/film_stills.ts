/** Single pictures of films, as the preview shows them. */

import type { Film } from '#host/engine/compositor/film.ts'
import { FilmDrawer } from '#host/engine/compositor/film_drawer.ts'
import type { Size } from '#host/engine/media/canvas.ts'

/** Milliseconds for which the films stay open: stills are mostly asked for in groups. */
const patience = 2000

let drawer: FilmDrawer | null = null
let rest: ReturnType<typeof setTimeout> | undefined
let last: Promise<unknown> = Promise.resolve()

/** Encoded as PNG. The frame fills the picture from its middle where their shapes differ. */
export function drawFilmStill(film: Film, seconds: number, size: Size): Promise<Uint8Array> {
  const still = last.then(async () => {
    clearTimeout(rest)
    drawer ??= new FilmDrawer(new OffscreenCanvas(1, 1))
    const { canvas } = drawer
    canvas.width = Math.max(1, Math.round(size.width))
    canvas.height = Math.max(1, Math.round(size.height))
    try {
      await drawer.draw(film, seconds, true)
      const picture = await canvas.convertToBlob({ type: 'image/png' })
      return new Uint8Array(await picture.arrayBuffer())
    } finally {
      rest = setTimeout(() => drawer?.rest(), patience)
    }
  })
  last = still.catch(() => {})
  return still
}
