/**
 * Where a trimmed film ends. Phones trim a film without writing it anew: what was cut off stays in
 * the file, and an edit list leaves it out. Our reader of films takes only the beginning from there.
 */

export type ReadBytes = (start: number, end: number) => Promise<Uint8Array>

interface Box {
  readonly type: string
  readonly content: DataView
}

/** Bytes; the heads of the longest films are smaller. */
const largestHead = 64 * 1024 ** 2

/** Of the tracks of each kind, in their order. Infinity where nothing is cut off. */
export interface TrimmedEnds {
  readonly pictures: readonly number[]
  readonly sounds: readonly number[]
}

/** In seconds. */
export async function trimmedEnds(read: ReadBytes): Promise<TrimmedEnds> {
  const head = await readHead(read)
  const movie = head && boxIn(head, 'mvhd')
  // The head of a fragmented film does not know how long it becomes.
  if (!movie || boxIn(head, 'mvex')) return { pictures: [], sounds: [] }
  const timescale = movie.getUint32(movie.getUint8(0) === 1 ? 20 : 12)
  const tracks = boxesIn(head).filter(({ type }) => type === 'trak')
  const endsOf = (kind: string) =>
    tracks
      .filter(({ content }) => kindOf(content) === kind)
      .map(({ content }) => boxIn(content, 'edts', 'elst'))
      .map((edits) => (edits ? endOf(edits) / timescale : Number.POSITIVE_INFINITY))
  return { pictures: endsOf('vide'), sounds: endsOf('soun') }
}

/** In units of the film's timescale. */
function endOf(edits: DataView): number {
  const isLong = edits.getUint8(0) === 1
  let end = 0
  let parts = 0
  for (let index = 0; index < edits.getUint32(4); index++) {
    const at = 8 + index * (isLong ? 20 : 12)
    const length = isLong ? Number(edits.getBigUint64(at)) : edits.getUint32(at)
    const start = isLong ? Number(edits.getBigInt64(at + 8)) : edits.getInt32(at + 4)
    // Nothing is shown at first, as where the sound begins earlier.
    const isEmpty = start === -1
    if (!isEmpty) parts += 1
    if (!isEmpty && length === 0) return Number.POSITIVE_INFINITY
    end += length
  }
  // A film of several parts is read as one, from the first on.
  return parts === 1 ? end : Number.POSITIVE_INFINITY
}

function kindOf(track: DataView): string | undefined {
  const handler = boxIn(track, 'mdia', 'hdlr')
  return handler && typeAt(handler, 8)
}

async function readHead(read: ReadBytes): Promise<DataView | null> {
  for (let at = 0; ; ) {
    const start = viewOf(await read(at, at + 16))
    if (start.byteLength < 16) return null
    const short = start.getUint32(0)
    const size = short === 1 ? Number(start.getBigUint64(8)) : short
    if (size < 8) return null
    if (typeAt(start, 4) === 'moov') {
      return size > largestHead ? null : viewOf(await read(at + 8, at + size))
    }
    at += size
  }
}

/** The content of a box within boxes. */
function boxIn(content: DataView, ...path: string[]): DataView | undefined {
  const [type, ...rest] = path
  const box = boxesIn(content).find((one) => one.type === type)?.content
  return box && rest.length > 0 ? boxIn(box, ...rest) : box
}

function boxesIn(content: DataView): Box[] {
  const boxes: Box[] = []
  for (let at = 0; at + 8 <= content.byteLength; ) {
    const size = content.getUint32(at)
    if (size < 8 || at + size > content.byteLength) break
    const inner = new DataView(content.buffer, content.byteOffset + at + 8, size - 8)
    boxes.push({ type: typeAt(content, at + 4), content: inner })
    at += size
  }
  return boxes
}

const typeAt = (view: DataView, at: number) =>
  String.fromCharCode(...[0, 1, 2, 3].map((offset) => view.getUint8(at + offset)))

const viewOf = ({ buffer, byteOffset, byteLength }: Uint8Array) =>
  new DataView(buffer, byteOffset, byteLength)
