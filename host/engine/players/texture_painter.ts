/** The worker that draws the pictures of all players, so that a page with films stays quick. */

/** To be drawn, and answered with its number. */
export interface PaintOrder {
  readonly number: number
  readonly frame: VideoFrame
  /** Whether the answer waits until the page has the picture, which takes a frame of the screen. */
  readonly untilSeen: boolean
}

self.onmessage = ({ data }: MessageEvent<{ canvas: OffscreenCanvas; orders: MessagePort }>) => {
  const { canvas, orders } = data
  const context = canvas.getContext('2d', { alpha: false })
  orders.onmessage = ({ data: { number, frame, untilSeen } }: MessageEvent<PaintOrder>) => {
    const { displayWidth, displayHeight } = frame
    if (canvas.width !== displayWidth) canvas.width = displayWidth
    if (canvas.height !== displayHeight) canvas.height = displayHeight
    context?.drawImage(frame, 0, 0)
    frame.close()
    const answer = () => orders.postMessage(number)
    // The browser takes the picture to the page right after the callbacks of the next frame.
    if (untilSeen) requestAnimationFrame(() => setTimeout(answer))
    else answer()
  }
}
