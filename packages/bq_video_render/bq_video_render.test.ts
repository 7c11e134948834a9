/*
 * Checks that ids stay unique within one moment, and that the displayed size of a clip allows for
 * rotation and for pixels that are not square.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf'
import { expect, test, vi } from 'vitest'
import { getRandomID, trackAssetSize } from '#packages/bq_video_render/index.ts'
import { TrackAssetSchema } from '#proto/gen/engine/clip_pb.js'
import type { ProbedStreamSchema } from '#proto/gen/engine/media_file_pb.js'

test('no id comes twice, however many are made in one moment', () => {
  // The clock stands still, so time cannot be what tells the ids apart.
  vi.useFakeTimers({ now: 1_700_000_000_000 })
  const ids = Array.from({ length: 20_000 }, getRandomID)
  vi.useRealTimers()
  expect(new Set(ids).size).toBe(ids.length)
})

const stream = { width: 1920, height: 1080 }
// For example, 1920 stored columns of half-width pixels make 960, and a quarter turn then gives
// 1080 × 960.
test.each<[MessageInitShape<typeof ProbedStreamSchema>[], number, number]>([
  [[stream], 1920, 1080],
  [[{ ...stream, rotation: 90 }], 1080, 1920],
  [[{ ...stream, rotation: 180 }], 1920, 1080],
  [[{ ...stream, rotation: 270 }], 1080, 1920],
  // Narrow pixels, turned, and flat ones.
  [[{ ...stream, rotation: 90, sampleAspectRatio: { num: 1n, den: 2n } }], 1080, 960],
  [[{ ...stream, sampleAspectRatio: { num: 2n, den: 1n } }], 1920, 540],
  [[{ ...stream, sampleAspectRatio: { num: 0n, den: 1n } }], 1920, 1080],
  [[], 0, 0],
])('a clip of %o is shown at %d × %d', (streams, width, height) => {
  // Without streams the index is -1, which stands for no picture and gives 0 × 0.
  const probedAssetFile = { streams, videoStreamIndex: streams.length - 1 }
  const clip = create(TrackAssetSchema, { probedAssetFile })
  expect(trackAssetSize(clip)).toEqual({ width, height })
})
