/** The worker that draws the frames of all players, which keeps the page's main thread free. */

/** A frame to draw, acknowledged with its number. */
export interface PaintRequest {
  readonly number: number
  readonly frame: VideoFrame
  /**
   * Whether the acknowledgement waits until the canvas has been presented, which takes a frame of
   * the screen.
   */
  readonly untilSeen: boolean
}

self.onmessage = ({ data }: MessageEvent<{ canvas: OffscreenCanvas; port: MessagePort }>) => {
  const { canvas, port } = data
  const context = canvas.getContext('2d', { alpha: false })
  port.onmessage = ({ data: { number, frame, untilSeen } }: MessageEvent<PaintRequest>) => {
    const { displayWidth, displayHeight } = frame
    if (canvas.width !== displayWidth) canvas.width = displayWidth
    if (canvas.height !== displayHeight) canvas.height = displayHeight
    context?.drawImage(frame, 0, 0)
    frame.close()
    const answer = () => port.postMessage(number)
    // The browser commits an offscreen canvas to the page right after the callbacks of the next
    // animation frame.
    if (untilSeen) requestAnimationFrame(() => setTimeout(answer))
    else answer()
  }
}
