/*
 * Checks how long a clip a slot takes, and when a crop chosen earlier survives a change of its
 * media. Both go through `buildCropInfo` with small slots and media.
 */
import { create } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import { buildCropInfo } from '#app/pages/media/crop/photopick_utils.ts'
import { MediaSchema } from '#proto/gen/media_pb.js'
import { MvReplaceableAssetSchema } from '#proto/gen/template_pb.js'

// The slot is visible from 3 to 6, so it lasts 3 seconds, while clips count in milliseconds. With
// `timeAdapt` the longer one wins: 4500 gives 4.5, but 2000 gives 3.
test.each([
  ['as long as the slot', { timeAdapt: false, clip: 4500, taken: 3 }],
  ['all of it', { timeAdapt: true, clip: 4500, taken: 4.5 }],
  ['more than once where it is too short', { timeAdapt: true, clip: 2000, taken: 3 }],
])('a slot takes a clip %s', (_, { timeAdapt, clip, taken }) => {
  const visibleTime = [{ startTime: 3, endTime: 6 }]
  const slot = create(MvReplaceableAssetSchema, { timeAdapt, visibleTime })
  const media = create(MediaSchema, { path: '/clip.mp4', type: 1, duration: BigInt(clip) })
  expect(buildCropInfo(slot, media)).toMatchObject({ reqDuration: taken })
})

const photo = { width: 400, height: 300 }
const clip = { ...photo, type: 1, duration: 9000n }
// A clip that is 10 milliseconds longer still counts as alike; one that lost 3000 does not.
test.each([
  ['recoloured', photo, photo, true],
  ['turned', photo, { width: 300, height: 400 }, false],
  ['made smaller', photo, { width: 200, height: 150 }, false],
  ['saved again', clip, { ...clip, duration: 9010n }, true],
  ['cut', clip, { ...clip, duration: 6000n }, false],
])('what was %s keeps its crop if that fits', (_, before, now, isKept) => {
  const slot = create(MvReplaceableAssetSchema, { width: 100, height: 100 })
  const usual = buildCropInfo(slot, create(MediaSchema, before))
  // 20 differs from the usual 50, so the position tells which crop came back.
  const chosen = { ...usual, positionX: 20 }
  const { positionX } = buildCropInfo(slot, create(MediaSchema, now), chosen)
  expect(positionX).toBe(isKept ? 20 : 50)
})
