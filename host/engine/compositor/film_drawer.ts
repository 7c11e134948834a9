/** Draws a film's moments on a canvas, which it keeps ready for the next one. */

import type { Film } from '#host/engine/compositor/film.ts'
import { hasGraphicsProcessor } from '#host/engine/compositor/graphics_processor.ts'
import { FrameReader } from '#host/engine/compositor/painting/frame_reader.ts'
import { Painter } from '#host/engine/compositor/painting/painter.ts'
import {
  FileLoader,
  type LoadedPicture,
  type SceneFiles,
} from '#host/engine/compositor/painting/scene_files.ts'
import { mostPlainScenes, PlainPainter } from '#host/engine/compositor/plain/plain_painter.ts'
import type { Scene } from '#host/engine/compositor/scene.ts'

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
  /** Null where a graphics processor draws faster. */
  private plainPainter: PlainPainter | null | undefined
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
    const paint = await this.inTurn(() => this.prepare(film, seconds, isPreview))
    return async () => {
      paint()
      if (this.isLost) await this.draw(film, seconds, isPreview)
    }
  }

  /** What was drawn last; valid until the next call. */
  pixels(): ImageData {
    return this.reader.read()
  }

  /** Frames for an encoder, one after the other. While some are painted, the next are made ready. */
  async *frames(film: Film, times: readonly number[]): AsyncGenerator<VideoFrame, void> {
    this.plainPainter ??= hasGraphicsProcessor() ? null : new PlainPainter()
    const begun: (() => Promise<VideoFrame>)[] = []
    try {
      for (const time of times) {
        const { most, begin } = await this.inTurn(() => this.prepareFrame(film, time))
        while (begun.length >= most) yield await (begun.shift() as (typeof begun)[0])()
        begun.push(begin())
      }
      while (begun.length > 0) yield await (begun.shift() as (typeof begun)[0])()
    } finally {
      // Nobody wants what is left.
      const frames = await Promise.allSettled(begun.map((finish) => finish()))
      for (const frame of frames) if (frame.status === 'fulfilled') frame.value.close()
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
    this.plainPainter?.close()
    this.gl.getExtension('WEBGL_lose_context')?.loseContext()
  }

  /** One moment after the other: they share the films. */
  private inTurn<Result>(prepare: () => Promise<Result>): Promise<Result> {
    const result = this.preparing.then(prepare)
    this.preparing = result.catch(() => {})
    return result
  }

  private async prepare(film: Film, seconds: number, isPreview: boolean): Promise<() => void> {
    const { tools } = this
    const { scene, files } = await this.load(film, seconds, isPreview)
    return this.upload(tools, scene, files)
  }

  /** `most`: so many of its kind can be begun at a time. */
  private async prepareFrame(film: Film, seconds: number) {
    const { tools } = this
    const { scene, files } = await this.load(film, seconds, false)
    const { width, height } = this.canvas
    const plain = this.plainPainter?.paint(scene, files, { width, height })
    if (plain) return { most: mostPlainScenes, begin: () => () => plain }
    const paint = await this.upload(tools, scene, files)
    const begin = () => {
      paint()
      return () => this.readFrame(film, seconds)
    }
    return { most: 1, begin }
  }

  private async load(film: Film, seconds: number, isPreview: boolean) {
    const { files } = this.tools
    if (film !== this.film) await files.lookAgain()
    this.film = film
    const scene = film.sceneAt(seconds, isPreview)
    return { scene, files: await files.load(scene, film.comingAfter(seconds)) }
  }

  private async upload({ painter, files }: Tools, scene: Scene, loaded: SceneFiles<LoadedPicture>) {
    const ready = await files.upload(loaded)
    return () => {
      painter.paint(scene, ready)
      this.paintedBy = painter
    }
  }

  private async readFrame(film: Film, seconds: number): Promise<VideoFrame> {
    const { data, width, height } = this.reader.read()
    if (this.isLost) {
      await this.draw(film, seconds)
      return this.readFrame(film, seconds)
    }
    const size = { codedWidth: width, codedHeight: height }
    return new VideoFrame(data, { format: 'RGBX', ...size, timestamp: 0 })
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
