/*
 * Checks the crop geometry with a 4000 by 3000 photo and a portrait slot. The main test takes one
 * part through a gesture, settling and the stored percentages, then compares what the slot draws
 * and what a reopened crop shows. The others cover the frame's size, the limits of placement and
 * the closest zoom.
 */
import { expect, test } from 'vitest'
import {
  cropFrame,
  croppedPart,
  moveAndZoom,
  partInFrame,
  settle,
  showPart,
} from '#app/pages/media/crop/crop_geometry.ts'
import { type CropInfo, calcCrop } from '#app/pages/media/crop/crop_info.ts'
import { placeInSlot } from '#host/engine/media/slot_geometry.ts'

const photo = { width: 4000, height: 3000 }
/**
 * Scales of 0 mean that no crop has been chosen, so croppedPart begins with the largest centred
 * part.
 */
const crop: CropInfo = {
  path: '',
  type: 0,
  reqWidth: 1080,
  reqHeight: 1920,
  reqDuration: 1,
  timeStamp: 0,
  positionX: 50,
  positionY: 50,
  scaleX: 0,
  scaleY: 0,
  requireFace: false,
  requireClipBody: false,
  mvFeature: undefined,
}

// The margin of 24 comes off the height first: 724 leaves 700, and 700 * 9 / 16 is 393.75. A
// height of 20 leaves no room.
test.each([
  [{ width: 400, height: 724 }, 1, { left: 0, top: 162, width: 400, height: 400 }],
  [{ width: 400, height: 724 }, 9 / 16, { left: 3.125, top: 12, width: 393.75, height: 700 }],
  [{ width: 400, height: 20 }, 1, undefined],
])('the frame in %o with ratio %f', (view, ratio, expected) => {
  expect(cropFrame(view, ratio)).toEqual(expected)
})

test('the slot and the next crop show the part of the photo that was left in the frame', () => {
  const ratio = crop.reqWidth / crop.reqHeight
  const frame = cropFrame({ width: 390, height: 700 }, ratio)
  if (!frame) throw new Error('no frame')
  const start = showPart(croppedPart(crop, photo, ratio), frame)
  expect(partInFrame(start, frame)).toEqual({ left: 1156.25, top: 0, width: 1687.5, height: 3000 })

  const moved = moveAndZoom(start, { x: 100, y: 300 }, { x: 180, y: 260 }, 1.7, frame)
  const settled = settle(moved, photo, frame)
  // At 1.7 times the covering scale the photo still reaches past the frame's edges, so settling
  // must not shift it.
  expect(settled.y).toBeCloseTo(moved.y)
  const part = partInFrame(settled, frame)
  const chosen = calcCrop(crop, photo, part)
  const slot = { width: crop.reqWidth, height: crop.reqHeight }
  const { source, target } = placeInSlot(photo, slot, chosen)
  expect(target).toEqual({ x: 0, y: 0, ...slot })
  expect(source.x).toBeCloseTo(part.left)
  expect(source.y).toBeCloseTo(part.top)
  expect(source.width).toBeCloseTo(part.width)

  const again = showPart(croppedPart(chosen, photo, ratio), frame)
  for (const side of ['x', 'y', 'scale'] as const) expect(again[side]).toBeCloseTo(settled[side])
})

test('a frame with the aspect ratio of the photo keeps its part', () => {
  const part = { left: 200, top: 1400, width: 2000, height: 1500 }
  // The width decides the scale, 1080 / 2000 or 54%. The slot is taller than this part, and
  // croppedPart trims the surplus again.
  const chosen = calcCrop(crop, photo, part)
  const again = croppedPart(chosen, photo, photo.width / photo.height)
  for (const [side, length] of Object.entries(part)) {
    expect(again[side as keyof typeof part]).toBeCloseTo(length)
  }
})

const frame = { left: 0, top: 100, width: 400, height: 400 }
// In the first case the scale grows from 0.02 to 400 / 3000 about the frame's middle, so x becomes
// 200 - 50 * 6.667.
test.each([
  ['smaller than the frame', { x: 150, y: 270, scale: 0.02 }, { x: -133.33, y: 100 }],
  ['beside the frame', { x: 390, y: -400, scale: 0.2 }, { x: 0, y: -100 }],
])('a photo that is left %s returns to cover the frame', (_, left, expected) => {
  const { x, y, scale } = settle(left, photo, frame)
  expect([x, y]).toEqual([expect.closeTo(expected.x, 1), expect.closeTo(expected.y, 1)])
  expect(scale).toBeCloseTo(Math.max(left.scale, 400 / 3000))
})

test('at the closest zoom the frame shows 16 pixels of the photo', () => {
  const point = { x: 200, y: 300 }
  // The scale stops at 400 / 16 = 25, so the left edge is 200 - 200 / 25 = 192.
  const near = moveAndZoom({ x: 0, y: 100, scale: 1 }, point, point, 1000, frame)
  expect(partInFrame(near, frame)).toMatchObject({ left: 192, top: 192, width: 16 })
})
