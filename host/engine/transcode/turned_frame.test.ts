/*
 * Checks `turnQuarter` in both directions against a plain turn that places one byte at a time by
 * its coordinates.
 */
import { expect, test } from 'vitest'
import { turnQuarter } from '#host/engine/transcode/turned_frame.ts'

test('every byte of a plane moves to where a quarter turn takes it', () => {
  // 72 bytes are 18 squares across: a full strip of 16 and a rest of 2.
  const [width, height] = [72, 12] // more than one strip
  const plane = Uint8Array.from({ length: width * height }, (_, index) => (index * 37) % 251)
  const right = new Uint8Array(plane.length)
  const left = new Uint8Array(plane.length)
  turnQuarter(plane, width, right, true)
  turnQuarter(plane, width, left, false)
  const moved = (place: (x: number, y: number) => number) => {
    const turned = new Uint8Array(plane.length)
    for (const [index, byte] of plane.entries()) {
      turned[place(index % width, Math.floor(index / width))] = byte
    }
    return turned
  }
  // The first byte, at (0, 0), goes to index 11, the end of the first turned row.
  expect(right).toEqual(moved((x, y) => x * height + height - 1 - y))
  expect(left).toEqual(moved((x, y) => (width - 1 - x) * height + y))
})
