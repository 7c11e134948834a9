/** The worker that draws the pictures of all players, so that a page with films stays quick. */

self.onmessage = ({ data }: MessageEvent<{ canvas: OffscreenCanvas; frames: MessagePort }>) => {
  const { canvas, frames } = data
  const context = canvas.getContext('2d', { alpha: false })
  frames.onmessage = ({ data: frame }: MessageEvent<VideoFrame>) => {
    const { displayWidth, displayHeight } = frame
    if (canvas.width !== displayWidth) canvas.width = displayWidth
    if (canvas.height !== displayHeight) canvas.height = displayHeight
    context?.drawImage(frame, 0, 0)
    frame.close()
    frames.postMessage('drawn')
  }
}
