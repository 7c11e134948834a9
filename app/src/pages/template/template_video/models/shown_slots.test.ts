/*
 * Checks `slotAt` with a table of slots, start times and moments, for slots that are visible one
 * after the other and for slots that are visible together.
 */
import { create } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import { slotAt } from '#app/pages/template/template_video/models/shown_slots.ts'
import { MvAssetModelSchema } from '#proto/gen/template_pb.js'

const seen = (startTime: number, endTime: number) => ({ visibleTime: [{ startTime, endTime }] })
const inTurn = [seen(0, 2), seen(2, 5), seen(5, 9)]
const together = [seen(0, 9), seen(0, 9)]

// In the second row, at 2.5 only the start at 1 has come, which points to slot 0. That slot was
// visible until 2, while slot 1 is visible from 2 to 5, so 1 is marked.
test.each([
  ['before its time the first one', inTurn, [1, 3, 6], 0.5, 0],
  ['the one that is seen, though its time is still to come', inTurn, [1, 3, 6], 2.5, 1],
  ['after all have gone the last one', inTurn, [1, 3, 6], 9.5, 2],
  ['of several that are seen, the one whose time it is', together, [1, 6], 3, 0],
  ['of several that are seen, the later one in its time', together, [1, 6], 6, 1],
  ['none that was left empty', inTurn.slice(0, 2), [1, 3, 6], 7, 1],
  ['none where the template says no times', inTurn, [], 3, undefined],
])('the row of slots marks %s', (_, replaceableAssets, timeOfUserPictures, seconds, slot) => {
  const model = create(MvAssetModelSchema, { replaceableAssets, timeOfUserPictures })
  expect(slotAt(seconds, model)).toBe(slot)
})
