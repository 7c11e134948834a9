/*
 * Checks how picks are spread over the slots of a template, with and without a face, and which
 * times result. All cases share one template of five slots, and filesIn turns filled slots into
 * short strings to compare.
 */
import { create } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import { type CropInfo, cropInfoOfPhoto } from '#app/pages/media/crop/crop_info.ts'
import {
  fillSlots,
  refillSlot,
  templateTimes,
} from '#app/pages/template/template_video/util/fill_slots.ts'
import { MvFeatureSchema, type MvReplaceableAsset } from '#proto/gen/template_pb.js'
import { ParseMvDataResultSchema } from '#proto/gen/template_preview_pb.js'

/** Five slots of two seconds, and a closing part of three. */
const template = create(ParseMvDataResultSchema, {
  totalTime: 13,
  replaceableAssets: [0, 2, 4, 6, 8].map((startTime) => ({
    refId: `at ${startTime}`,
    visibleTime: [{ startTime, endTime: startTime + 2 }],
  })),
})
const slots = template.replaceableAssets
const [slot] = slots as [MvReplaceableAsset]
const photo = (path: string, faces: string[] = []): CropInfo => ({
  ...cropInfoOfPhoto(slot),
  path,
  reqDuration: 2,
  mvFeature: undefined,
  ...(faces.length > 0 && {
    mvFeature: create(MvFeatureSchema, { faceReplace: { faceReplacePaths: faces } }),
  }),
})
/**
 * The two paths differ, to show that the original and the processed file each end up in their own
 * field.
 */
const picked = (name: string, faces?: string[]) => ({
  cropInfoOrigin: photo(`/album/${name}`),
  cropInfoTransCode: photo(`/made/${name}`, faces),
  replaced: false,
})
/**
 * Without a face the last part is empty, which leaves a blank at the end of the string.
 */
const filesIn = (filled: readonly MvReplaceableAsset[]) =>
  filled.map(({ refId, replaceFile, replaceFileOrigin }) =>
    [refId, replaceFileOrigin?.path, replaceFile?.path, replaceFile?.faceReplacePath].join(' '),
  )

test('each picture gets its slot, and a new one leaves the others alone', () => {
  const plain = { features: [] }
  const filled = fillSlots(slots, [picked('a'), picked('b')], plain)
  expect(filesIn(filled)).toEqual(['at 0 /album/a /made/a ', 'at 2 /album/b /made/b '])
  const again = refillSlot(filled, 1, picked('c'), plain)
  // The same object, not just an equal one: refilling a slot must not rebuild its neighbours.
  expect(again[0]).toBe(filled[0])
  expect(filesIn(again)[1]).toBe('at 2 /album/c /made/c ')
  expect(() => fillSlots(slots.slice(0, 1), [picked('a'), picked('b')], plain)).toThrow()
})

test('one face fills all slots, also after it has been replaced', () => {
  const faces = create(MvFeatureSchema, { features: [{ name: 'feature_face_replace' }] })
  // One pick with two face pictures fills two slots: the number of face pictures decides, not that
  // of the slots.
  const filled = fillSlots(slots, [picked('a', ['/1', '/2'])], faces)
  expect(filesIn(filled)).toEqual(['at 0 /album/a /made/a /1', 'at 2 /album/a /made/a /2'])
  // Place 0 is refilled, yet both slots change, since they share the face.
  expect(filesIn(refillSlot(filled, 0, picked('b', ['/3', '/4']), faces))).toEqual([
    'at 0 /album/b /made/b /3',
    'at 2 /album/b /made/b /4',
  ])
  expect(() => fillSlots(slots, [picked('a')], faces)).toThrow()
})

// The slots end at 10, so the closing part lasts 13 - 10 = 3. With three pictures the fourth slot,
// which starts at 6, is the first empty one: 6 + 3 = 9. A template of another type keeps its full
// length.
test.each([
  ['mv_photo_movie_normal', 5, { totalTime: 13, tailDuration: 3 }],
  ['mv_photo_movie_mix', 3, { totalTime: 9, tailDuration: 3 }],
  ['mv_normal', 5, { totalTime: 13, tailDuration: 0 }],
])('the times of a %s with %i pictures', (type, count, times) => {
  expect(templateTimes(template, count, { type, overlapTimeOfTail: 0 })).toEqual(times)
})
