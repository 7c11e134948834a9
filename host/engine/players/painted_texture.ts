/** A texture that shows the frames it is given. It keeps the last one, and takes the size of each. */

import { addTexture, removeTexture } from '#platform/textures.ts'

let painter: Worker | null = null

function startPainter(): Worker {
  const worker = new Worker(new URL('./texture_painter.ts', import.meta.url), { type: 'module' })
  worker.onerror = (event) => {
    console.error(event.message || 'The worker that draws films cannot be loaded.')
    painter = null // the next player starts a new one
  }
  return worker
}

export class PaintedTexture {
  readonly canvas = document.createElement('canvas')
  readonly id = addTexture(this.canvas)
  private readonly frames: MessagePort
  private readonly waiting: (() => void)[] = []

  constructor() {
    const { port1, port2 } = new MessageChannel()
    this.frames = port1
    this.frames.onmessage = () => this.waiting.shift()?.()
    const canvas = this.canvas.transferControlToOffscreen()
    painter ??= startPainter()
    painter.postMessage({ canvas, frames: port2 }, [canvas, port2])
  }

  /** Takes the frame over; it has been drawn when the promise settles. */
  show(frame: VideoFrame): Promise<void> {
    this.frames.postMessage(frame, [frame])
    return new Promise((resolve) => this.waiting.push(resolve))
  }

  remove(): void {
    removeTexture(this.id)
    this.frames.close()
  }
}
