/** Draws a film's moments on a canvas that the page shows. */

import type { Film } from '#host/engine/compositor/film.ts'
import { FilmDrawer, paintingContext } from '#host/engine/compositor/film_drawer.ts'

export class ScreenDrawer {
  private readonly drawer: FilmDrawer
  /** Null where the painter's own canvas is quickly shown. */
  private readonly context: OffscreenCanvasRenderingContext2D | null

  constructor(canvas: OffscreenCanvas) {
    if (paintingContext(canvas, true)) {
      this.drawer = new FilmDrawer(canvas)
      this.context = null
    } else {
      this.drawer = new FilmDrawer(new OffscreenCanvas(canvas.width, canvas.height))
      this.context = canvas.getContext('2d', { alpha: false, willReadFrequently: true })
    }
  }

  async draw(film: Film, seconds: number): Promise<void> {
    if (this.context) this.context.putImageData(await this.drawer.pixels(film, seconds, true), 0, 0)
    else await this.drawer.draw(film, seconds, true)
  }

  close(): void {
    this.drawer.close()
  }
}
