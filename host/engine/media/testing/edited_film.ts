/** Films that were cut as phones do it: the file keeps everything, and a list names what is left. */

/** In seconds. */
export interface Stretch {
  readonly from: number
  readonly length: number
}

/** A copy of a painted film that plays only these stretches, one after the other. */
export function withEditList(film: Uint8Array, stretches: readonly Stretch[]): Uint8Array {
  const head = boxesIn(film).find(({ type }) => type === 'moov')
  if (!head) throw new Error('the film has no head')
  // Version 1 of these headers has two dates of 64 instead of 32 bits before the timescale, which
  // moves it from byte 12 to byte 20.
  const timescaleOf = (header: Uint8Array = head.content) =>
    viewOf(header).getUint32(header[0] === 1 ? 20 : 12)
  const movieTimescale = timescaleOf(contentOf(head.content, 'mvhd'))

  const newHead = boxesIn(head.content).map(({ type, content }) => {
    if (type !== 'trak') return box(type, content)
    const timescale = timescaleOf(contentOf(content, 'mdia', 'mdhd'))
    // Lengths count in the timescale of the movie, starts in that of the track: with 1000 and
    // 90000, two seconds from 1.5 s on become 2000 and 135000.
    const entries = stretches.flatMap(({ from, length }) => [
      Math.round(length * movieTimescale),
      Math.round(from * timescale),
      0x10000,
    ])
    const list = box('edts', box('elst', numbers(0, stretches.length, ...entries)))
    // A list that the track already has is dropped, so that the new one alone counts.
    const others = boxesIn(content).filter((one) => one.type !== 'edts')
    return box(type, list, ...others.map((one) => box(one.type, one.content)))
  })
  // The packets must stay where the head says: it is written anew behind them.
  const rest = film.slice()
  // Only the four letters of the type change, which end where the content begins. The old head
  // keeps its size and is skipped as free space.
  rest.set(new TextEncoder().encode('free'), head.content.byteOffset - film.byteOffset - 4)
  return joined(rest, box('moov', ...newHead))
}

interface Box {
  readonly type: string
  readonly content: Uint8Array
}

function boxesIn(bytes: Uint8Array): Box[] {
  const boxes: Box[] = []
  for (let at = 0; at < bytes.length; ) {
    const size = viewOf(bytes).getUint32(at)
    const type = String.fromCharCode(...bytes.subarray(at + 4, at + 8))
    // A view, not a copy: the place of the head in the film is derived from its offset. The size
    // includes the eight bytes before the content.
    boxes.push({ type, content: bytes.subarray(at + 8, at + size) })
    at += size
  }
  return boxes
}

function contentOf(bytes: Uint8Array, ...path: string[]): Uint8Array {
  return path.reduce((within, type) => {
    const found = boxesIn(within).find((one) => one.type === type)
    if (!found) throw new Error(`the film has no ${type}`)
    return found.content
  }, bytes)
}

function box(type: string, ...content: readonly Uint8Array[]): Uint8Array {
  const bytes = joined(...content)
  // The size counts itself and the type, four bytes each, so an empty box has 8.
  return joined(numbers(bytes.length + 8), new TextEncoder().encode(type), bytes)
}

function numbers(...values: readonly number[]): Uint8Array {
  const bytes = new Uint8Array(values.length * 4)
  for (const [index, value] of values.entries()) viewOf(bytes).setUint32(index * 4, value)
  return bytes
}

function joined(...pieces: readonly Uint8Array[]): Uint8Array {
  const bytes = new Uint8Array(pieces.reduce((sum, { length }) => sum + length, 0))
  let at = 0
  for (const piece of pieces) {
    bytes.set(piece, at)
    at += piece.length
  }
  return bytes
}

/**
 * Offset and length are needed because a subarray shares the buffer of the whole film.
 */
const viewOf = ({ buffer, byteOffset, byteLength }: Uint8Array) =>
  new DataView(buffer, byteOffset, byteLength)
