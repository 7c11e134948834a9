/** Draws a film's moments on a canvas that the page shows. */

import type { Film } from '#host/engine/compositor/film.ts'
import { FilmDrawer } from '#host/engine/compositor/film_drawer.ts'
import { hasGpu } from '#host/engine/compositor/gpu.ts'

export class ScreenDrawer {
  private readonly drawer: FilmDrawer
  /**
   * Without a graphics processor, a canvas of the painter would hold up its worker for longer than a
   * picture may take whenever the page shows it; plain pixels do not. Null where one helps.
   */
  private readonly context: OffscreenCanvasRenderingContext2D | null

  /** `drawAgain` is called when what the canvas has shown is lost. */
  constructor(canvas: OffscreenCanvas, drawAgain: () => void) {
    if (hasGpu()) {
      this.drawer = new FilmDrawer(canvas)
      this.context = null
    } else {
      this.drawer = new FilmDrawer(new OffscreenCanvas(canvas.width, canvas.height))
      this.context = canvas.getContext('2d', { alpha: false, willReadFrequently: true })
    }
    this.drawer.canvas.addEventListener('webglcontextrestored', drawAgain)
  }

  /** Makes a moment ready ahead of its time, and gives what shows it then. */
  async ready(film: Film, seconds: number): Promise<() => Promise<void>> {
    const paint = await this.drawer.ready(film, seconds, true)
    return async () => {
      await paint()
      this.context?.putImageData(this.drawer.pixels(), 0, 0)
    }
  }

  close(): void {
    this.drawer.close()
  }
}
