/** Renders a film: to a canvas, prepared one frame ahead, or as frames for an encoder. */

import type { Film } from '#host/engine/compositor/film.ts'
import { hasGpu } from '#host/engine/compositor/gpu.ts'
import { layersOf, type Scene } from '#host/engine/compositor/scene.ts'
import { SoftwarePainter } from '#host/engine/compositor/software/software_painter.ts'
import { FrameReader } from '#host/engine/compositor/webgl/frame_reader.ts'
import { Painter } from '#host/engine/compositor/webgl/painter.ts'
import { FileLoader, type SceneFiles } from '#host/engine/compositor/webgl/scene_files.ts'
import { readingError } from '#host/engine/media/media_error.ts'
import { readAhead } from '#host/engine/media/read_ahead.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

interface Tools {
  readonly painter: Painter
  readonly reader: FrameReader
  readonly files: FileLoader
}

/** Wrapped in an object, since a generator would await a bare promise. */
interface BegunFrame {
  readonly frame: Promise<VideoFrame>
}

/** Frames for an encoder that are in flight at a time. */
const mostFrames = 8
/** The time-out, in milliseconds, for a lost WebGL context to be restored. */
const contextTimeout = 30_000

export class FilmDrawer {
  private readonly gl: WebGL2RenderingContext
  private tools: Tools
  private film: Film | null = null
  private isClosed = false
  /** The readers of clips that an encoder has got pictures of. */
  private readonly seenClips = new Set<string>()
  /** Serialized: the decoders are shared. */
  private readonly preparations = new SerialQueue()

  constructor(readonly canvas: OffscreenCanvas) {
    const gl = canvas.getContext('webgl2', { alpha: false, antialias: false, depth: false })
    if (!gl) {
      const reason = String(MediaFailure.NO_GRAPHICS)
      throw new PlatformException(reason, 'the browser gives no WebGL 2')
    }
    this.gl = gl
    this.tools = makeTools(gl)
    // A phone takes the WebGL context from apps in the background, and restores it later.
    canvas.addEventListener('webglcontextlost', (event) => event.preventDefault())
    canvas.addEventListener('webglcontextrestored', () => {
      this.tools.files.close()
      this.tools = makeTools(gl)
    })
  }

  /** Resolves when it has been drawn. */
  async draw(film: Film, seconds: number, isPreview = false): Promise<void> {
    const paint = await this.ready(film, seconds, isPreview, true)
    await paint()
  }

  /**
   * Prepares a frame ahead of its time (decodes and uploads), and gives the function that draws it.
   * `isAlone`: the frames after it will not be asked for at once.
   */
  async ready(
    film: Film,
    seconds: number,
    isPreview: boolean,
    isAlone: boolean,
  ): Promise<() => Promise<void>> {
    await this.contextRestored()
    const paint = await this.preparations.run(() => this.prepare(film, seconds, isPreview, isAlone))
    return async () => {
      const painter = paint()
      if (this.isGone(painter)) await this.draw(film, seconds, isPreview)
    }
  }

  /** The pixels of the last frame; valid until the next call. */
  pixels(): ImageData {
    return this.tools.reader.read()
  }

  /**
   * Frames for an encoder, one after the other, of which several are made at a time. `inSoftware`:
   * without WebGL where the scene allows it, which is faster without a GPU.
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

  /** Pipelined: decodes the next frames while the painters are at work on those before. */
  private async *begunFrames(
    film: Film,
    times: readonly number[],
    softwarePainter: SoftwarePainter | null,
  ): AsyncGenerator<BegunFrame, void> {
    for (const time of times) {
      const begun = await this.beginFrame(film, time, softwarePainter)
      begun.frame.catch(() => {}) // handled when its turn comes
      yield begun
    }
  }

  /** Closes the files and their decoders. With the next frame they open again. */
  rest(): void {
    this.tools.files.close()
    this.tools = { ...this.tools, files: new FileLoader(this.gl) }
  }

  /** Frees the WebGL context at once: browsers limit their number. */
  close(): void {
    this.isClosed = true
    this.tools.files.close()
    this.gl.getExtension('WEBGL_lose_context')?.loseContext()
  }

  private async prepare(film: Film, seconds: number, isPreview: boolean, isAlone: boolean) {
    const { painter, files } = this.tools
    const { scene, loaded } = await this.load(film, seconds, isPreview, isAlone)
    const ready = await files.upload(loaded)
    return () => {
      painter.paint(scene, ready)
      return painter
    }
  }

  /** `softwarePainter`: null with a GPU, where WebGL is faster. */
  private beginFrame(
    film: Film,
    seconds: number,
    softwarePainter: SoftwarePainter | null,
  ): Promise<BegunFrame> {
    return this.preparations.run(async () => {
      const { painter, reader, files } = this.tools
      const { scene, loaded } = await this.load(film, seconds, false)
      const { width, height } = this.canvas
      const painted = softwarePainter?.paint(scene, loaded, { width, height })
      if (painted) {
        this.checkClips(scene, loaded)
        return { frame: painted }
      }
      const ready = await files.upload(loaded)
      this.checkClips(scene, ready)
      painter.paint(scene, ready, painter.frame)
      const frame = reader.readLater(painter.frame).then(async (read) => {
        if (!this.isGone(painter)) return read
        read.close()
        await this.contextRestored()
        return (await this.beginFrame(film, seconds, softwarePainter)).frame
      })
      return { frame }
    })
  }

  /** No film is written with black in place of a clip that has given no picture at all. */
  private checkClips(scene: Scene, { pictures }: SceneFiles<unknown>): void {
    if (this.isClosed || this.gl.isContextLost()) return
    for (const { reader, isClip } of layersOf(scene).map(({ picture }) => picture)) {
      if (pictures.has(reader)) this.seenClips.add(reader)
      else if (isClip && !this.seenClips.has(reader)) {
        throw readingError(this.tools.files.failureOf(reader))
      }
    }
  }

  private async load(film: Film, seconds: number, isPreview: boolean, isAlone = false) {
    const { files } = this.tools
    if (film !== this.film) await files.lookAgain()
    this.film = film
    const scene = film.sceneAt(seconds, isPreview)
    return { scene, loaded: await files.load(scene, film.comingAfter(seconds), isAlone) }
  }

  /** Whether the context was lost, and with it what this painter has painted. */
  private isGone(painter: Painter): boolean {
    if (this.isClosed) return false // nobody looks at it
    return this.gl.isContextLost() || painter !== this.tools.painter
  }

  /** Resolves at once, unless the context is lost. */
  private async contextRestored(): Promise<void> {
    if (this.isClosed || !this.gl.isContextLost()) return
    await new Promise<void>((resolve, reject) => {
      const timer = setTimeout(() => {
        if (this.isClosed) resolve()
        else reject(new Error('the graphics memory has not come back'))
      }, contextTimeout)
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
