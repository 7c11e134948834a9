/*
 * Compares the bytes before and after mending, also for boxes that must stay as they are.
 */
import { expect, test } from 'vitest'
import { mendColourBoxes } from '#host/engine/media/colour_box.ts'

/**
 * 18 bytes: 4 of size, 4 of type, 4 of kind and three numbers of 2.
 */
const box = (size: number, kind: string) =>
  `\0\0\0${String.fromCharCode(size)}colr${kind}\0\x01\0\x01\0\x01`
const bytes = (text: string) => Uint8Array.from(text, (sign) => sign.charCodeAt(0))

test.each([
  ['lacks its last byte', box(18, 'nclx'), box(18, 'nclc')],
  ['is whole', `${box(19, 'nclx')}\x80`, `${box(19, 'nclx')}\x80`],
  ['is of the older kind', box(18, 'nclc'), box(18, 'nclc')],
])('a colour box that %s can be read', (_, before, after) => {
  // The leading \x12 is 18 as well, but begins no box.
  expect(mendColourBoxes(bytes(`\x12${before}stts`))).toEqual(bytes(`\x12${after}stts`))
})
