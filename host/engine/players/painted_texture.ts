/**
 * A texture that shows the video frames it is given. It keeps the last one, and takes the size of
 * each.
 */

import type { PaintRequest } from '#host/engine/players/texture_painter.ts'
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
  private readonly port: MessagePort
  private readonly waiting = new Map<number, () => void>()
  private lastNumber = 0

  constructor() {
    const { port1, port2 } = new MessageChannel()
    this.port = port1
    this.port.onmessage = ({ data: number }: MessageEvent<number>) => {
      this.waiting.get(number)?.()
      this.waiting.delete(number)
    }
    const canvas = this.canvas.transferControlToOffscreen()
    painter ??= startPainter()
    painter.postMessage({ canvas, port: port2 }, [canvas, port2])
  }

  /**
   * Transfers the frame; the promise resolves when it has been drawn, or with `untilSeen` when the
   * page has presented it.
   */
  show(frame: VideoFrame, untilSeen = false): Promise<void> {
    this.lastNumber += 1
    const request: PaintRequest = { number: this.lastNumber, frame, untilSeen }
    this.port.postMessage(request, [frame])
    return new Promise((resolve) => this.waiting.set(request.number, resolve))
  }

  remove(): void {
    removeTexture(this.id)
    this.port.close()
  }
}
