/*
 * Checks the visible part of a clip against fixed numbers, and then against the engine's own
 * placement, so that the page and the made file show the same part.
 */
import { expect, test } from 'vitest'
import type { CropInfo } from '#app/pages/media/crop/crop_info.ts'
import { clipPart } from '#app/pages/media/crop/video_crop.ts'
import { placeInSlot } from '#host/engine/media/slot_geometry.ts'

const clip = { width: 1920, height: 1080 }

// The upright frame is 1080 × 1080 / 1920 = 607.5 wide and starts at 656.25. Position 120 moves it
// left by 70% of its width, 425.25, to 231.
test.each([
  ['an upright slot', 1080, 1920, 50, { left: 656.25, top: 0, width: 607.5, height: 1080 }],
  ['its left part', 1080, 1920, 120, { left: 231, width: 607.5 }],
  ['more than its left edge', 1080, 1920, 400, { left: 0, width: 607.5 }],
  ['a wide slot', 2000, 500, 50, { left: 0, top: 300, width: 1920, height: 480 }],
])('the frame on a lying clip for %s', (_, reqWidth, reqHeight, positionX, expected) => {
  const crop = { reqWidth, reqHeight, positionX, positionY: 50 } as CropInfo
  const part = clipPart(crop, clip)
  expect(part).toMatchObject(expected)
  const slot = { width: reqWidth, height: reqHeight }
  // The scale in percent at which the clip just covers the slot.
  const scale = 100 * Math.max(reqWidth / clip.width, reqHeight / clip.height)
  const { source } = placeInSlot(clip, slot, { ...crop, scaleX: scale, scaleY: scale })
  expect(source.x).toBeCloseTo(part.left)
  expect(source.y).toBeCloseTo(part.top)
})
