/** How large media is shown: upright, and with square pixels. */

import type { TrackAsset } from '#proto/gen/engine/clip_pb.js'
import type { ProbedStream } from '#proto/gen/engine/media_file_pb.js'
import type { Size } from '#proto/size.ts'

/** In pixels; 0 × 0 for a clip that has no picture or was not opened. */
export function trackAssetSize({ probedAssetFile: file }: TrackAsset): Size {
  const stream = file && file.videoStreamIndex >= 0 && file.streams[file.videoStreamIndex]
  if (!stream) return { width: 0, height: 0 }
  const { width, height } = probedStreamSize(stream)
  return stream.rotation % 180 === 0 ? { width, height } : { width: height, height: width }
}

/** As the stream is stored, not turned. Pixels that are not square shorten one of the sides. */
function probedStreamSize({ width, height, sampleAspectRatio }: ProbedStream): Size {
  const ratio = Number(sampleAspectRatio?.num ?? 0) / Number(sampleAspectRatio?.den ?? 0)
  if (!(ratio > 0 && ratio < Number.POSITIVE_INFINITY)) return { width, height }
  return ratio < 1
    ? { width: Math.round(width * ratio), height }
    : { width, height: Math.round(height / ratio) }
}
