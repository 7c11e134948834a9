/**
 * A texture that shows the video frames it is given. It keeps the last one, and takes the size of
 * each.
 */

import type { PaintOrder } from '#host/engine/players/texture_painter.ts'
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
  private readonly orders: MessagePort
  private readonly waiting = new Map<number, () => void>()
  private lastNumber = 0

  constructor() {
    const { port1, port2 } = new MessageChannel()
    this.orders = port1
    this.orders.onmessage = ({ data: number }: MessageEvent<number>) => {
      this.waiting.get(number)?.()
      this.waiting.delete(number)
    }
    const canvas = this.canvas.transferControlToOffscreen()
    painter ??= startPainter()
    painter.postMessage({ canvas, orders: port2 }, [canvas, port2])
  }

  /**
   * Transfers the frame; the promise resolves when it has been drawn, or with `untilSeen` when the
   * page has presented it.
   */
  show(frame: VideoFrame, untilSeen = false): Promise<void> {
    this.lastNumber += 1
    const order: PaintOrder = { number: this.lastNumber, frame, untilSeen }
    this.orders.postMessage(order, [frame])
    return new Promise((resolve) => this.waiting.set(order.number, resolve))
  }

  remove(): void {
    removeTexture(this.id)
    this.orders.close()
  }
}
