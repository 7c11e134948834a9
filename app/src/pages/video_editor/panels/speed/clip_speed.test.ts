/*
 * Checks the mapping between slider positions and speeds in both directions, and the speed limit
 * for short clips.
 */
import { expect, test } from 'vitest'
import { highestSpeed, placeOf, speedAt } from '#app/pages/video_editor/panels/speed/clip_speed.ts'

test.each([
  [0, 0.2],
  [0.2, 0.3],
  [0.4, 0.5],
  [0.6, 0.7],
  [0.8, 0.8],
  [1, 1],
  [1.2000000000000002, 1.2],
  [4, 4],
])('the slider position %f is the speed %f', (place, speed) => {
  expect(speedAt(place)).toBe(speed)
  expect(placeOf(speed)).toBeCloseTo(place)
})

test('stored speeds between the ticks have slider positions, too', () => {
  expect([0.25, 2.3].map(placeOf)).toEqual([0.2, 2.3])
})

// For 0.6 seconds, the division by 0.2 gives slightly less than 3; the epsilon still yields 3, not
// 2.8.
test('no clip gets shorter than a fifth of a second', () => {
  expect([0.1, 0.5, 0.6, 1].map(highestSpeed)).toEqual([0.7, 2.4, 3, 5])
})
