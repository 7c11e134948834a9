/** A still picture of the last frame of an animation. The browser must have `ImageDecoder`. */
export async function lastFrame(animation: Blob): Promise<Blob> {
  const decoder = new ImageDecoder({ data: await animation.arrayBuffer(), type: animation.type })
  await decoder.tracks.ready
  const frameIndex = (decoder.tracks.selectedTrack?.frameCount ?? 1) - 1
  const { image } = await decoder.decode({ frameIndex })
  const canvas = new OffscreenCanvas(image.displayWidth, image.displayHeight)
  canvas.getContext('2d')?.drawImage(image, 0, 0)
  image.close()
  decoder.close()
  return canvas.convertToBlob()
}
