/*
 * Checks how a chosen part becomes percentages of a 1000 by 500 slot, and which duration a photo
 * or clip takes from its slot.
 */
import { create } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import { calcCrop, cropInfoOfPhoto, cropInfoOfVideo } from '#app/pages/media/crop/crop_info.ts'
import { MvReplaceableAssetSchema } from '#proto/gen/template_pb.js'

const slot = create(MvReplaceableAssetSchema, {
  width: 1000,
  height: 500,
  replaceFileOrigin: { path: '/a.jpg', clippedRange: { startTime: 1.5, endTime: 4 } },
})

// In the second case the scale is 1000 / 500, or 200%. The photo's centre lies 750 pixels right of
// the part's, which is 1500 in the slot; added to the slot's middle at 500 that makes 2000, or
// 200% of its width.
test.each([
  [
    { left: 500, top: 250, width: 1000, height: 500 },
    { positionX: 50, positionY: 50, scaleX: 100 },
  ],
  [
    { left: 0, top: 0, width: 500, height: 250 },
    { positionX: 200, positionY: 200, scaleX: 200 },
  ],
  // A part with another aspect ratio is visible as a whole.
  [
    { left: 0, top: 0, width: 1000, height: 1000 },
    { positionX: 75, positionY: 50, scaleX: 50 },
  ],
])('a slot shows the chosen part of a photo: %o', (part, expected) => {
  const photo = { width: 2000, height: 1000 }
  expect(calcCrop(cropInfoOfPhoto(slot), photo, part)).toMatchObject(expected)
})

test('a clip lasts as long as it was cropped to, if it was', () => {
  const cropped = create(MvReplaceableAssetSchema, { ...slot, realCropDuration: 3.5 })
  expect(cropInfoOfVideo(slot)).toMatchObject({ type: 1, timeStamp: 1.5, reqDuration: 2.5 })
  expect(cropInfoOfVideo(cropped).reqDuration).toBe(3.5)
  // A photo ignores realCropDuration and keeps the length of its range, 4 - 1.5.
  expect(cropInfoOfPhoto(cropped).reqDuration).toBe(2.5)
})
