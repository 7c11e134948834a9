/*
 * Builds small MP4 files out of nested boxes, with one sound track and one picture track, and
 * compares the edits read from them with the expected ones. The entries of the picture track vary;
 * the sound is the same throughout.
 */
import { expect, test } from 'vitest'
import { readEditLists } from '#host/engine/media/edit_list.ts'

const numbers = (...values: number[]) => {
  const bytes = Buffer.alloc(values.length * 4)
  for (const [index, value] of values.entries()) bytes.writeInt32BE(value, index * 4)
  return bytes
}
/**
 * The size at the front counts its own 4 bytes and the 4 of the type.
 */
const box = (type: string, ...content: Uint8Array[]) => {
  const bytes = Buffer.concat(content)
  return Buffer.concat([numbers(bytes.length + 8), Buffer.from(type), bytes])
}

type Entry = readonly [milliseconds: number, start: number]

/**
 * Starts count in 90 units per second, the fourth number of 'mdhd', while lengths use the film's
 * 1000.
 */
const track = (handler: string, entries: readonly Entry[]) =>
  box(
    'trak',
    box('edts', box('elst', numbers(0, entries.length, ...entries.flatMap(withSpeed)))),
    box(
      'mdia',
      box('mdhd', numbers(0, 0, 0, 90, 0)),
      box('hdlr', numbers(0, 0), Buffer.from(handler)),
    ),
  )
/**
 * Speed is a fixed-point number with 16 bits of fraction, so this is 1.
 */
const withSpeed = (entry: Entry) => [...entry, 0x10000]

const film = (entries: readonly Entry[], ...others: Uint8Array[]) =>
  Buffer.concat([
    box('mdat', Buffer.alloc(99)),
    box(
      'moov',
      box('mvhd', numbers(0, 0, 0, 1000, 0)),
      track('soun', [[500, 0]]),
      track('vide', entries),
      ...others,
    ),
  ])

const edit = (at: number, from: number, length: number) => ({ at, from, length, speed: 1 })
const webm = Buffer.from('1a45dfa3a34286810142f7810142f281', 'hex')

const whole: Entry = [2000, 90]
/**
 * A start of -1 shows nothing for that long.
 */
const nothing: Entry = [1000, -1]
/**
 * 270 / 90 = 3 s, just where `whole` ends: 1 s + 2 s. So the two are joined.
 */
const next: Entry = [1000, 270]
/**
 * Begins at 5 s, thus 4 s after the start of `whole`, which leaves a gap of 2 s.
 */
const later: Entry = [1000, 450]

test.each([
  ['its end is cut off', film([whole]), [edit(0, 0, 2)]],
  ['its first picture comes late', film([nothing, whole]), [edit(1, 1, 2)]],
  ['all that is left is played', film([[0, 90]]), [edit(0, 0, Infinity)]],
  ['its middle is cut out', film([whole, later]), [edit(0, 0, 2), edit(2, 4, 1)]],
  ['its parts follow one another', film([whole, next]), [edit(0, 0, 3)]],
  ['it goes on in fragments', film([whole], box('mvex')), null],
  ['it breaks off', film([whole]).subarray(0, 120), null],
  ['it is of another kind', webm, null],
])('the edits of a film: %s', async (_, bytes, pictures) => {
  // Cuts a range off at the end of the bytes; the reader takes fewer than 16 for the end of the
  // file.
  const read = async (start: number, end: number) => bytes.subarray(start, end)
  expect(await readEditLists(read)).toEqual(
    pictures && { pictures: [pictures], sounds: [[edit(0, 0, 0.5)]] },
  )
})
