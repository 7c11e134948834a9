/** Draws a film's moments on a canvas, which it keeps ready for the next one. */

import type { Film } from '#host/engine/compositor/film.ts'
import { FrameReader } from '#host/engine/compositor/painting/frame_reader.ts'
import { Painter } from '#host/engine/compositor/painting/painter.ts'
import { FileLoader } from '#host/engine/compositor/painting/scene_files.ts'

interface Tools {
  readonly painter: Painter
  readonly files: FileLoader
}

/** Milliseconds for which a drawer waits until it may use the graphics memory again. */
const patience = 30_000

export class FilmDrawer {
  private readonly gl: WebGL2RenderingContext
  private readonly reader: FrameReader
  private tools: Tools
  private film: Film | null = null
  /** What was painted last is there only as long as the painter that did it. */
  private paintedBy: Painter | null = null
  private isClosed = false
  private preparing: Promise<unknown> = Promise.resolve()

  constructor(readonly canvas: OffscreenCanvas) {
    const gl = canvas.getContext('webgl2', { alpha: false, antialias: false, depth: false })
    if (!gl) throw new Error('there is no memory for pictures')
    this.gl = gl
    this.reader = new FrameReader(gl)
    this.tools = makeTools(gl)
    // A phone takes the graphics memory from apps that nobody looks at, and gives it back later.
    canvas.addEventListener('webglcontextlost', (event) => event.preventDefault())
    canvas.addEventListener('webglcontextrestored', () => {
      this.tools.files.close()
      this.tools = makeTools(gl)
    })
  }

  /** It has been drawn when the promise settles. */
  async draw(film: Film, seconds: number, isPreview = false): Promise<void> {
    const paint = await this.ready(film, seconds, isPreview)
    await paint()
  }

  /** Makes a moment ready ahead of its time, and gives what draws it then. */
  async ready(film: Film, seconds: number, isPreview: boolean): Promise<() => Promise<void>> {
    await this.memory()
    const paint = await this.prepare(film, seconds, isPreview)
    return async () => {
      paint()
      if (this.isLost) await this.draw(film, seconds, isPreview)
    }
  }

  /** What was drawn last; valid until the next call. */
  pixels(): ImageData {
    return this.reader.read()
  }

  /**
   * The pixels of many moments, each valid until the next. While one is painted, the pictures of the
   * next are made ready.
   */
  async *frames(film: Film, times: readonly number[]): AsyncGenerator<ImageData, void> {
    let painted = 0
    for (let given = 0; given < times.length; ) {
      const next = times[painted]
      const paint = next === undefined ? null : await this.prepare(film, next, false)
      if (painted > given) {
        const pixels = this.reader.read()
        if (this.isLost) {
          await this.memory()
          painted = given
          continue
        }
        given += 1
        yield pixels
      }
      if (!paint) continue
      paint()
      painted += 1
    }
  }

  /** Closes the files. With the next picture they open again. */
  rest(): void {
    this.tools.files.close()
    this.tools = { ...this.tools, files: new FileLoader(this.gl) }
  }

  /** Frees the memory at once: only few painters can be at work. */
  close(): void {
    this.isClosed = true
    this.tools.files.close()
    this.gl.getExtension('WEBGL_lose_context')?.loseContext()
  }

  /** One moment after the other: they share the films. */
  private prepare(film: Film, seconds: number, isPreview: boolean): Promise<() => void> {
    const paint = this.preparing.then(() => this.prepareNow(film, seconds, isPreview))
    this.preparing = paint.catch(() => {})
    return paint
  }

  private async prepareNow(film: Film, seconds: number, isPreview: boolean): Promise<() => void> {
    const { painter, files } = this.tools
    if (film !== this.film) await files.lookAgain()
    this.film = film
    const scene = film.sceneAt(seconds, isPreview)
    const ready = await files.load(scene, film.comingAfter(seconds))
    return () => {
      painter.paint(scene, ready)
      this.paintedBy = painter
    }
  }

  /** Whether the graphics memory was taken away with what was painted last. */
  private get isLost(): boolean {
    if (this.isClosed) return false // nobody looks at it
    return this.gl.isContextLost() || this.paintedBy !== this.tools.painter
  }

  /** Waits for the graphics memory where it was taken away. */
  private async memory(): Promise<void> {
    if (this.isClosed || !this.gl.isContextLost()) return
    await new Promise<void>((resolve, reject) => {
      const timer = setTimeout(() => {
        if (this.isClosed) resolve()
        else reject(new Error('the graphics memory has not come back'))
      }, patience)
      const goOn = () => {
        clearTimeout(timer)
        resolve()
      }
      this.canvas.addEventListener('webglcontextrestored', goOn, { once: true })
    })
  }
}

function makeTools(gl: WebGL2RenderingContext): Tools {
  return { painter: new Painter(gl), files: new FileLoader(gl) }
}
