import { create } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import { buildCropInfo } from '#app/pages/media/crop/photopick_utils.ts'
import { MediaSchema } from '#proto/gen/media_pb.js'
import { MvReplaceableAssetSchema } from '#proto/gen/template_pb.js'

test.each([
  ['as long as the slot', { timeAdapt: false, clip: 4500, taken: 3 }],
  ['all of it', { timeAdapt: true, clip: 4500, taken: 4.5 }],
  ['more than once where it is too short', { timeAdapt: true, clip: 2000, taken: 3 }],
])('a slot takes a clip %s', async (_, { timeAdapt, clip, taken }) => {
  const visibleTime = [{ startTime: 3, endTime: 6 }]
  const slot = create(MvReplaceableAssetSchema, { timeAdapt, visibleTime })
  const media = create(MediaSchema, { path: '/clip.mp4', type: 1, duration: BigInt(clip) })
  expect(await buildCropInfo(slot, media)).toMatchObject({ reqDuration: taken })
})
