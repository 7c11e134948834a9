import { expect, test } from 'vitest'
import { shownDuration } from '#host/engine/media/edit_list.ts'

const numbers = (...values: number[]) => {
  const bytes = Buffer.alloc(values.length * 4)
  for (const [index, value] of values.entries()) bytes.writeInt32BE(value, index * 4)
  return bytes
}
const box = (type: string, ...content: Uint8Array[]) => {
  const bytes = Buffer.concat(content)
  return Buffer.concat([numbers(bytes.length + 8), Buffer.from(type), bytes])
}

type Edit = readonly [milliseconds: number, start: number]

const track = (handler: string, edits: readonly Edit[]) =>
  box(
    'trak',
    box('edts', box('elst', numbers(0, edits.length, ...edits.flatMap((edit) => [...edit, 1])))),
    box('mdia', box('hdlr', numbers(0, 0), Buffer.from(handler))),
  )

const film = (edits: readonly Edit[], ...others: Uint8Array[]) =>
  Buffer.concat([
    box('mdat', Buffer.alloc(99)),
    box(
      'moov',
      box('mvhd', numbers(0, 0, 0, 1000, 0)),
      track('soun', [[500, 0]]),
      track('vide', edits),
      ...others,
    ),
  ])

test.each([
  ['whose end is cut off', film([[2000, 0]]), 2],
  [
    'whose first picture comes late, and whose end is cut off',
    film([
      [1000, -1],
      [2000, 90],
    ]),
    3,
  ],
  ['whose length is rounded', film([[3999, 0]]), 4.0004],
  [
    'of two parts',
    film([
      [1000, 0],
      [1000, 300],
    ]),
    4.0004,
  ],
  ['that goes on in fragments', film([[200, 0]], box('mvex')), 4.0004],
  ['that breaks off', film([[2000, 0]]).subarray(0, 120), 4.0004],
  ['of another kind', Buffer.from('1a45dfa3a34286810142f7810142f281', 'hex'), 4.0004],
])('of a film %s players show what is left', async (_, bytes, length) => {
  const read = async (start: number, end: number) => bytes.subarray(start, end)
  expect(await shownDuration(4.0004, 0, read)).toBe(length)
})
