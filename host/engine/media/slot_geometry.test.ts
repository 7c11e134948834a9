/*
 * Checks which part of a picture is shown in a slot and where it lands there, then slot sizes with
 * open sides, and cuts at even pixels. Rectangles are compared as text in the order x, y, width,
 * height.
 */
import { expect, test } from 'vitest'
import { evenPart, placeInSlot, slotSize } from '#host/engine/media/slot_geometry.ts'

const wide = { width: 1920, height: 1080 }
const upright = { width: 1080, height: 1920 }
const square = { width: 500, height: 500 }
/**
 * In percent: at 100 the wide picture is 1080 by 607.5 in the upright slot, and at about 177.8 it
 * reaches the full height of 1920.
 */
const covers = 100 * (1920 / 1080)

test.each([
  ['covers the slot unless told otherwise', wide, upright, 0, [80, 20], '656.25 0 607.5 1080', ''],
  ['fills a slot of its own size', wide, wide, 100, [50, 50], '0 0 1920 1080', ''],
  ['moves left as the frame moves right', wide, upright, covers, [0, 50], '960 0 607.5 1080', ''],
  ['stops at its edge', wide, upright, covers, [-400, 99], '1312.5 0 607.5 1080', ''],
  ['is enlarged about the chosen place', wide, square, 200, [50, 150], '835 165 250 250', ''],
  [
    'leaves free what it cannot fill',
    wide,
    square,
    25,
    [50, 50],
    '0 0 1920 1080',
    '10 115 480 270',
  ],
  [
    'is stretched rather than a pixel short',
    { width: 1079, height: 1920 },
    upright,
    100,
    [50, 50],
    '0 0 1079 1920',
    '',
  ],
])('a picture %s', (_, picture, slot, scale, [positionX = 0, positionY = 0], source, target) => {
  const crop = { positionX, positionY, scaleX: scale, scaleY: scale }
  const placement = placeInSlot(picture, slot, crop)
  const text = ({ x, y, width, height }: typeof placement.source) =>
    [x, y, width, height].map((value) => Math.round(value * 1000) / 1000).join(' ')
  expect(text(placement.source)).toBe(source)
  // An empty `target` in the table stands for the whole slot.
  expect(text(placement.target)).toBe(target || `0 0 ${slot.width} ${slot.height}`)
})

test('a side that the slot leaves open follows the picture', () => {
  const sizes = [
    [720, 0],
    [0, 720],
    [0, 0],
  ].map(([reqWidth = 0, reqHeight = 0]) => slotSize({ reqWidth, reqHeight }, wide))
  expect(sizes).toEqual([{ width: 720, height: 405 }, { width: 1280, height: 720 }, wide])
})

test('a part of a film is cut at even pixels, within the picture', () => {
  const picture = { width: 853, height: 480 }
  // The left edge goes up from 583.2 to 584 and the right one down from 853 to 852, which leaves
  // 268; a height of 479.9999 still counts as 480.
  expect(evenPart({ x: 583.2, y: 0, width: 269.8, height: 479.9999 }, picture)).toEqual({
    x: 584,
    y: 0,
    width: 268,
    height: 480,
  })
})
