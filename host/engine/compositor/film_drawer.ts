/** Draws a film's moments on a canvas, which it keeps ready for the next one. */

import type { Film } from '#host/engine/compositor/film.ts'
import { FrameReader } from '#host/engine/compositor/painting/frame_reader.ts'
import { Painter } from '#host/engine/compositor/painting/painter.ts'
import { FileLoader } from '#host/engine/compositor/painting/scene_files.ts'

interface Tools {
  readonly painter: Painter
  readonly files: FileLoader
}

export class FilmDrawer {
  private readonly gl: WebGL2RenderingContext
  private readonly reader: FrameReader
  private tools: Tools
  private film: Film | null = null

  constructor(readonly canvas: OffscreenCanvas) {
    const gl = canvas.getContext('webgl2', { alpha: false, antialias: false, depth: false })
    if (!gl) throw new Error('there is no memory for pictures')
    this.gl = gl
    this.reader = new FrameReader(gl)
    this.tools = makeTools(gl)
    // A phone takes the painter's memory from apps that nobody looks at.
    canvas.addEventListener('webglcontextlost', (event) => event.preventDefault())
    canvas.addEventListener('webglcontextrestored', () => {
      this.tools.files.close()
      this.tools = makeTools(gl)
    })
  }

  /** One moment after the other: it has been drawn when the promise settles. */
  async draw(film: Film, seconds: number, isPreview = false): Promise<void> {
    const paint = await this.prepare(film, seconds, isPreview)
    paint()
  }

  /** The same, and gives its pixels, which are valid until the next moment. */
  async pixels(film: Film, seconds: number, isPreview: boolean): Promise<ImageData> {
    await this.draw(film, seconds, isPreview)
    return this.reader.read()
  }

  /**
   * The pixels of many moments, each valid until the next. While one is painted, the pictures of the
   * next are made ready.
   */
  async *frames(film: Film, times: Iterable<number>): AsyncGenerator<ImageData, void> {
    let isPainted = false
    for (const seconds of times) {
      const paint = await this.prepare(film, seconds, false)
      if (isPainted) yield this.reader.read()
      paint()
      isPainted = true
    }
    if (isPainted) yield this.reader.read()
  }

  /** Closes the files. With the next picture they open again. */
  rest(): void {
    this.tools.files.close()
    this.tools = { ...this.tools, files: new FileLoader(this.gl) }
  }

  /** Frees the memory at once: only few painters can be at work. */
  close(): void {
    this.tools.files.close()
    this.gl.getExtension('WEBGL_lose_context')?.loseContext()
  }

  private async prepare(film: Film, seconds: number, isPreview: boolean): Promise<() => void> {
    const { painter, files } = this.tools
    if (film !== this.film) await files.lookAgain()
    this.film = film
    const scene = film.sceneAt(seconds, isPreview)
    const ready = await files.load(scene, film.comingAfter(seconds))
    return () => painter.paint(scene, ready)
  }
}

function makeTools(gl: WebGL2RenderingContext): Tools {
  return { painter: new Painter(gl), files: new FileLoader(gl) }
}
