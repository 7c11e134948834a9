/**
 * Renders simple scenes for exports without WebGL, several frames in parallel. They look as
 * `Painter` would paint them, which takes twice as long in software rendering.
 */

import type { Scene } from '#host/engine/compositor/scene.ts'
import type { ColourLook } from '#host/engine/compositor/software/colour_table.ts'
import { drawOverlay } from '#host/engine/compositor/software/overlay.ts'
import {
  type SimpleFilm,
  type SimpleScene,
  simpleScene,
} from '#host/engine/compositor/software/simple_scene.ts'
import type { PaintJob, SharedLook } from '#host/engine/compositor/software/software_worker.ts'
import softwareWorker from '#host/engine/compositor/software/software_worker.ts?worker&url'
import type { LoadedPicture, SceneFiles } from '#host/engine/compositor/webgl/scene_files.ts'
import { yuvToRgb } from '#host/engine/compositor/yuv_to_rgb.ts'
import { convertedColours } from '#host/engine/film_writer/yuv_frame.ts'
import { isPlainRgb } from '#host/engine/media/decoded_frame.ts'
import { startWorker } from '#host/engine/worker/start_worker.ts'
import { SerialQueue } from '#platform/serial_queue.ts'
import type { Size } from '#proto/size.ts'

/** The number of workers that keep up with the decoder. */
const workerCount = 4

/** For one film. */
export class SoftwarePainter {
  private readonly workers = Array.from({ length: workerCount }, () => new PaintWorker())
  private count = 0
  private look: { readonly key: string; readonly value: Promise<SharedLook> } | null = null

  /** Null for other scenes. The files may be closed as soon as it returns. */
  paint(scene: Scene, files: SceneFiles<LoadedPicture>, size: Size): Promise<VideoFrame> | null {
    const simple = simpleScene(scene, files)
    if (!simple) return null
    // This happens before `paint` returns, so the files are not needed later. From here on the job
    // owns the frames: they are transferred to the worker, or closed where it fails.
    const films = simple.films.map(({ sample, quad, backdrop }) => ({
      frame: sample.toVideoFrame(),
      quad,
      backdrop,
    }))
    const look = this.lookOf(simple, files, scene, size)
    const { progress, fade } = simple
    // In turn: frames 0 to 3 go to workers 0 to 3, frame 4 to worker 0 again. The promises may
    // thus settle out of order.
    const worker = this.workers[this.count++ % workerCount] as PaintWorker
    return worker.paint({ films, progress, fade, size }, look)
  }

  close(): void {
    for (const worker of this.workers) worker.close()
  }

  private lookOf(
    { films, overlays }: SimpleScene,
    files: SceneFiles<LoadedPicture>,
    frame: Size,
    size: Size,
  ): Promise<SharedLook> {
    const colours = films.map((film) => colourLook(film, files))
    const colourKeys = colours.map(({ key }) => key)
    // Overlays do not move, so their time does not matter.
    const key = JSON.stringify([colourKeys, overlays], (name, value) =>
      name === 'seconds' ? undefined : value,
    )
    // While the key stays the same, scenes get the very same object. `PaintWorker` compares looks
    // by identity: an equal but new one would be sent again, and its overlays drawn again.
    if (this.look?.key !== key) {
      const value = drawOverlay(overlays, frame, size).then((sheet) => ({ colours, sheet }))
      value.catch(() => {}) // handled with each frame
      this.look = { key, value }
    }
    return this.look.value
  }
}

function colourLook({ layer, sample }: SimpleFilm, files: SceneFiles<LoadedPicture>): ColourLook {
  const conversion = yuvToRgb(isPlainRgb(sample) ? convertedColours : sample.colorSpace)
  const { path = '', strength = 0 } = layer.filter ?? {}
  const cube = files.filters.get(path)
  const filter = cube ? { colours: cube.colours, side: cube.side, strength } : null
  // The filter's strength is part of the key, since a `ColourTable` stores colours with the filter
  // applied and is reused wherever the key matches.
  return { key: JSON.stringify([conversion, layer.filter]), conversion, filter }
}

class PaintWorker {
  /**
   * The order of these fields matters: the promise below runs its function at once, which replaces
   * `fail` and needs `worker`. Declared after it, this initial value would overwrite `reject`.
   */
  private fail: (error: Error) => void = () => {}
  private readonly worker = startWorker(softwareWorker)
  private readonly broken = new Promise<never>((_, reject) => {
    this.fail = reject
    this.worker.onerror = ({ message }) => reject(new Error(message || 'its code did not come'))
  })
  private readonly orders = new SerialQueue()
  private look: SharedLook | null = null

  constructor() {
    this.broken.catch(() => {}) // handled with each frame
  }

  /** Serialized: one frame after the other. */
  paint(order: PaintJob, look: Promise<SharedLook>): Promise<VideoFrame> {
    // `paintNow` sets the one `onmessage` of the worker, so a second order before the answer would
    // take it away from the first.
    return this.orders.run(async () => {
      try {
        const frame = this.paintNow(order, await look)
        // A worker that broke or was terminated sends no answer: `broken` ends the wait, and stays
        // rejected for later orders.
        return await Promise.race([frame, this.broken])
      } catch (error) {
        // Also reached where the look was rejected, before any transfer. Closing frames that were
        // transferred does nothing.
        for (const { frame } of order.films) frame.close()
        throw error
      }
    })
  }

  close(): void {
    this.worker.terminate()
    // Terminating raises no error event: without this, an order under way would wait forever.
    this.fail(new Error('nobody wants the picture any more'))
  }

  private paintNow(order: PaintJob, look: SharedLook): Promise<VideoFrame> {
    // Each worker gets a new look with its own next order and keeps it, so the overlay's pixels
    // are not copied into the message for every frame.
    const isNew = look !== this.look
    this.look = look
    const frames = order.films.map(({ frame }) => frame)
    this.worker.postMessage(isNew ? { ...order, look } : order, frames)
    return new Promise((resolve, reject) => {
      this.worker.onmessage = ({ data }) =>
        data instanceof VideoFrame ? resolve(data) : reject(data)
    })
  }
}
