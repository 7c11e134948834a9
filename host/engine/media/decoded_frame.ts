/** Tells how decoded frames can be read. */

import type { VideoSample } from 'mediabunny'

/** HDR is brighter than a screen: whoever draws it must map its tones, or the sky is white. */
export function isHdr({ colorSpace }: VideoSample): boolean {
  const transfer: string | null = colorSpace.transfer
  return transfer === 'pq' || transfer === 'hlg'
}

/** Whether its planes hold the colours of a screen: YUV 4:2:0 with a byte for each sample. */
export function hasPlainPlanes(sample: VideoSample): boolean {
  return sample.format === 'I420' && !isHdr(sample)
}
