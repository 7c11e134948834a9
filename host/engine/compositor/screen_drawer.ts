/** Renders a film on a canvas that the page shows. */

import type { Film } from '#host/engine/compositor/film.ts'
import { FilmDrawer } from '#host/engine/compositor/film_drawer.ts'
import { hasGpu } from '#host/engine/compositor/gpu.ts'

export class ScreenDrawer {
  private readonly drawer: FilmDrawer
  /**
   * In software rendering, presenting a WebGL canvas would block its worker for longer than a frame
   * may take; `putImageData` does not. Null with a GPU.
   */
  private readonly context: OffscreenCanvasRenderingContext2D | null

  /** `drawAgain` is called when the content of the canvas is lost with its WebGL context. */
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

  /** Prepares a frame ahead of its time, and gives the function that shows it. */
  async ready(film: Film, seconds: number, isAlone = false): Promise<() => Promise<void>> {
    const paint = await this.drawer.ready(film, seconds, true, isAlone)
    return async () => {
      await paint()
      this.context?.putImageData(this.drawer.pixels(), 0, 0)
    }
  }

  close(): void {
    this.drawer.close()
  }
}
