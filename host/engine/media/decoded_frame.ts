/** Tells how decoded frames can be read, and gives them the shape in which they are shown. */

import { type InputVideoTrack, VideoSample } from 'mediabunny'

/** HDR is brighter than a screen: without tone mapping a bright sky is white. */
export function isHdr({ colorSpace }: VideoSample): boolean {
  const transfer: string | null = colorSpace.transfer
  return transfer === 'pq' || transfer === 'hlg'
}

/** Whether its planes hold the colours of a screen: YUV 4:2:0 with a byte for each sample. */
export function hasPlainPlanes(sample: VideoSample): boolean {
  return sample.format === 'I420' && !isHdr(sample)
}

/** Whether `yuvFrame` can convert it. Firefox decodes to nothing else. */
export function isPlainRgb(sample: VideoSample): boolean {
  const { width, height } = sample.visibleRect
  const isEven = width % 2 === 0 && height % 2 === 0
  return (sample.format === 'BGRX' || sample.format === 'RGBX') && isEven && !isHdr(sample)
}

/**
 * For films whose container says that pixels are square while their packets say something else, as in
 * the slow motion of some phones: players believe the container. The function takes over the frame
 * that it is given.
 */
export async function squarePixels(
  track: InputVideoTrack,
): Promise<(frame: VideoSample) => VideoSample> {
  const { num, den } = await track.getPixelAspectRatio()
  return (sample) => {
    const { width: displayWidth, height: displayHeight } = sample.visibleRect
    const isSquare =
      sample.squarePixelWidth === displayWidth && sample.squarePixelHeight === displayHeight
    if (isSquare || num !== den) return sample
    const frame = sample.toVideoFrame()
    const { rotation, flip, timestamp, duration } = sample
    const square = new VideoFrame(frame, { displayWidth, displayHeight })
    frame.close()
    sample.close()
    return new VideoSample(square, { rotation, flip, timestamp, duration })
  }
}
