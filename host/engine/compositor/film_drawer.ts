/** Draws a film's moments: on a canvas, which it keeps ready for the next one, or as frames. */

import type { Film } from '#host/engine/compositor/film.ts'
import { hasGpu } from '#host/engine/compositor/gpu.ts'
import { SoftwarePainter } from '#host/engine/compositor/software/software_painter.ts'
import { FrameReader } from '#host/engine/compositor/webgl/frame_reader.ts'
import { Painter } from '#host/engine/compositor/webgl/painter.ts'
import { FileLoader } from '#host/engine/compositor/webgl/scene_files.ts'
import { readAhead } from '#host/engine/media/read_ahead.ts'
import { SerialQueue } from '#platform/serial_queue.ts'

interface Tools {
  readonly painter: Painter
  readonly reader: FrameReader
  readonly files: FileLoader
}

/** In an object: a promise would be waited for on its way. */
interface BegunFrame {
  readonly frame: Promise<VideoFrame>
}

/** Frames for an encoder that are made at a time. */
const mostFrames = 8
/** Milliseconds for which a drawer waits until it may use the graphics memory again. */
const memoryTimeout = 30_000

export class FilmDrawer {
  private readonly gl: WebGL2RenderingContext
  private tools: Tools
  private film: Film | null = null
  /** What was painted last is there only as long as the painter that did it. */
  private paintedBy: Painter | null = null
  private isClosed = false
  /** One moment after the other: they share the films. */
  private readonly preparations = new SerialQueue()

  constructor(readonly canvas: OffscreenCanvas) {
    const gl = canvas.getContext('webgl2', { alpha: false, antialias: false, depth: false })
    if (!gl) throw new Error('there is no memory for pictures')
    this.gl = gl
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
    const paint = await this.preparations.run(() => this.prepare(film, seconds, isPreview))
    return async () => {
      paint()
      if (this.isLost) await this.draw(film, seconds, isPreview)
    }
  }

  /** What was drawn last; valid until the next call. */
  pixels(): ImageData {
    return this.tools.reader.read()
  }

  /**
   * Frames for an encoder, one after the other, of which several are made at a time. `inSoftware`:
   * without WebGL where the scene allows it, which is faster without a graphics processor.
   */
  async *frames(
    film: Film,
    times: readonly number[],
    inSoftware = !hasGpu(),
  ): AsyncGenerator<VideoFrame, void> {
    const softwarePainter = inSoftware ? new SoftwarePainter() : null
    const close = ({ frame }: BegunFrame) => frame.then((made) => made.close()).catch(() => {})
    const begun = readAhead(this.begunFrames(film, times, softwarePainter), mostFrames, close)
    try {
      for await (const { frame } of begun) yield await frame
    } finally {
      softwarePainter?.close()
    }
  }

  /** Reads the pictures of the next frames while the painters are at work on those before. */
  private async *begunFrames(
    film: Film,
    times: readonly number[],
    softwarePainter: SoftwarePainter | null,
  ): AsyncGenerator<BegunFrame, void> {
    for (const time of times) {
      const begun = await this.beginFrame(film, time, softwarePainter)
      begun.frame.catch(() => {}) // told when its turn comes
      yield begun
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

  private async prepare(film: Film, seconds: number, isPreview: boolean): Promise<() => void> {
    const { painter, files } = this.tools
    const { scene, loaded } = await this.load(film, seconds, isPreview)
    const ready = await files.upload(loaded)
    return () => {
      painter.paint(scene, ready)
      this.paintedBy = painter
    }
  }

  /** `softwarePainter`: null where a graphics processor draws faster. */
  private beginFrame(
    film: Film,
    seconds: number,
    softwarePainter: SoftwarePainter | null,
  ): Promise<BegunFrame> {
    return this.preparations.run(async () => {
      const { painter, reader, files } = this.tools
      const { scene, loaded } = await this.load(film, seconds, false)
      const { width, height } = this.canvas
      const plain = softwarePainter?.paint(scene, loaded, { width, height })
      if (plain) return { frame: plain }
      painter.paint(scene, await files.upload(loaded), painter.frame)
      const frame = reader.readLater(painter.frame).then(async (read) => {
        if (!this.isGone(painter)) return read
        read.close()
        await this.memory()
        return (await this.beginFrame(film, seconds, softwarePainter)).frame
      })
      return { frame }
    })
  }

  private async load(film: Film, seconds: number, isPreview: boolean) {
    const { files } = this.tools
    if (film !== this.film) await files.lookAgain()
    this.film = film
    const scene = film.sceneAt(seconds, isPreview)
    return { scene, loaded: await files.load(scene, film.comingAfter(seconds)) }
  }

  /** Whether the graphics memory was taken away with what was painted last. */
  private get isLost(): boolean {
    return this.isGone(this.paintedBy)
  }

  private isGone(painter: Painter | null): boolean {
    if (this.isClosed) return false // nobody looks at it
    return this.gl.isContextLost() || painter !== this.tools.painter
  }

  /** Waits for the graphics memory where it was taken away. */
  private async memory(): Promise<void> {
    if (this.isClosed || !this.gl.isContextLost()) return
    await new Promise<void>((resolve, reject) => {
      const timer = setTimeout(() => {
        if (this.isClosed) resolve()
        else reject(new Error('the graphics memory has not come back'))
      }, memoryTimeout)
      const goOn = () => {
        clearTimeout(timer)
        resolve()
      }
      this.canvas.addEventListener('webglcontextrestored', goOn, { once: true })
    })
  }
}

function makeTools(gl: WebGL2RenderingContext): Tools {
  return { painter: new Painter(gl), reader: new FrameReader(gl), files: new FileLoader(gl) }
}
