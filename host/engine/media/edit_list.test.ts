import { expect, test } from 'vitest'
import { trimmedEnds } from '#host/engine/media/edit_list.ts'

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

const whole: Edit = [2000, 90]
const nothing: Edit = [1000, -1]
const webm = Buffer.from('1a45dfa3a34286810142f7810142f281', 'hex')

test.each([
  ['one whose end is cut off', film([whole]), [2]],
  ['one whose first picture comes late, too', film([nothing, whole]), [3]],
  ['one of two parts, of which the first counts', film([whole, whole]), [Infinity]],
  ['one that goes on in fragments', film([whole], box('mvex')), []],
  ['one that breaks off', film([whole]).subarray(0, 120), []],
  ['one of another kind', webm, []],
])('the end of a film: %s', async (_, bytes, pictures) => {
  const read = async (start: number, end: number) => bytes.subarray(start, end)
  expect(await trimmedEnds(read)).toEqual({ pictures, sounds: pictures.length > 0 ? [0.5] : [] })
})
