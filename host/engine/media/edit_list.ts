/**
 * Reads the edit lists of MP4 and MOV files. Phones trim a film, or cut out its middle, without
 * writing it anew: what was cut stays in the file, and the list names the stretches that are left.
 */

export type ReadBytes = (start: number, end: number) => Promise<Uint8Array>

/** A stretch of a track. In seconds. */
export interface Edit {
  /** When it is played. */
  readonly at: number
  /** Where it begins in the track. For the first edit this equals `at`. */
  readonly from: number
  /** Infinity for all that is left of the track. */
  readonly length: number
  /** The speed at which the list wants it played; 1 as it was recorded. */
  readonly speed: number
}

/** The edits of each track, in the order of the tracks; none for a track without a list. */
export interface EditLists {
  readonly pictures: readonly (readonly Edit[])[]
  readonly sounds: readonly (readonly Edit[])[]
}

interface Box {
  readonly type: string
  readonly content: DataView
}

/** Bytes; the heads of the longest films are smaller. */
const largestHead = 64 * 1024 ** 2
/** Seconds; the times in the lists are rounded. */
const rounding = 0.002

/** Null for a file that goes on in fragments, whose head does not know them. */
export async function readEditLists(read: ReadBytes): Promise<EditLists | null> {
  const head = await readHead(read)
  const movie = head && boxIn(head, 'mvhd')
  if (!movie || boxIn(head, 'mvex')) return null
  const timescale = timescaleIn(movie)
  const tracks = boxesIn(head).filter(({ type }) => type === 'trak')
  const editsOf = (kind: string) =>
    tracks
      .filter(({ content }) => kindOf(content) === kind)
      .map(({ content }) => readEdits(content, timescale))
  return { pictures: editsOf('vide'), sounds: editsOf('soun') }
}

function readEdits(track: DataView, movieTimescale: number): readonly Edit[] {
  const list = boxIn(track, 'edts', 'elst')
  const media = boxIn(track, 'mdia', 'mdhd')
  if (!list || !media) return []
  const mediaTimescale = timescaleIn(media)
  const isLong = list.getUint8(0) === 1
  const entryLength = isLong ? 20 : 12
  const edits: Edit[] = []
  const count = Math.min(list.getUint32(4), Math.floor((list.byteLength - 8) / entryLength))
  let at = 0
  /** Zero of the track's times, in its own units. */
  let zero: number | null = null
  for (let index = 0; index < count; index++) {
    const entry = 8 + index * entryLength
    const length = isLong ? Number(list.getBigUint64(entry)) : list.getUint32(entry)
    const start = isLong ? Number(list.getBigInt64(entry + 8)) : list.getInt32(entry + 4)
    const speed = list.getInt32(entry + entryLength - 4) / 0x10000
    const seconds = length / movieTimescale
    // Nothing is shown for a while, as where the sound begins earlier.
    const isEmpty = start === -1
    if (!isEmpty) {
      zero ??= start - at * mediaTimescale
      const from = (start - zero) / mediaTimescale
      addEdit(edits, { at, from, length: seconds || Number.POSITIVE_INFINITY, speed })
    }
    at += seconds
  }
  return edits
}

/** Joins it to the last one where the track just goes on. */
function addEdit(edits: Edit[], edit: Edit): void {
  const last = edits.at(-1)
  const goesOn =
    last?.speed === edit.speed &&
    Math.abs(last.at + last.length - edit.at) < rounding &&
    Math.abs(last.from + last.length - edit.from) < rounding
  if (goesOn) edits.splice(-1, 1, { ...last, length: edit.at + edit.length - last.at })
  else edits.push(edit)
}

/** The time units per second that a film's or a track's header names. */
const timescaleIn = (header: DataView) => header.getUint32(header.getUint8(0) === 1 ? 20 : 12)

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
