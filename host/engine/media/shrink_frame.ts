/** Scales decoded frames down on their planes, without drawing them. */

import { VideoSample } from 'mediabunny'

/**
 * A copy whose sides are so many times shorter; its pixels are mean values. The frame must have plain
 * planes, and may be closed right after the call.
 */
export async function shrinkFrame(frame: VideoSample, times: number): Promise<VideoSample> {
  const { timestamp, colorSpace, rotation, flip } = frame
  const { width, height } = frame.visibleRect
  using source = frame.clone()
  const bytes = new Uint8Array(source.allocationSize())
  const planes = await source.copyTo(bytes)

  const [chromaWidth, chromaHeight] = [width, height].map(
    (side) => Math.floor(side / times / 2) || 1,
  ) as [number, number]
  const [codedWidth, codedHeight] = [2 * chromaWidth, 2 * chromaHeight]
  const small = new Uint8Array(6 * chromaWidth * chromaHeight)
  let at = 0
  for (const [index, { offset, stride }] of planes.entries()) {
    const [across, down] = index === 0 ? [codedWidth, codedHeight] : [chromaWidth, chromaHeight]
    for (let y = 0; y < down; y++) {
      for (let x = 0; x < across; x++) {
        small[at++] = meanOf(bytes, offset + (y * stride + x) * times, stride, times)
      }
    }
  }
  return new VideoSample(small, {
    format: 'I420',
    codedWidth,
    codedHeight,
    timestamp,
    colorSpace: colorSpace.toJSON(),
    rotation,
    flip,
  })
}

/** The mean of a square whose first byte is that at `start`. */
function meanOf(bytes: Uint8Array, start: number, stride: number, side: number): number {
  let sum = 0
  for (let row = start; row < start + side * stride; row += stride) {
    for (let at = row; at < row + side; at++) sum += bytes[at] as number
  }
  return sum / side ** 2
}
