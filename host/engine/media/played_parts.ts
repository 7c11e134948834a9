/**
 * Which parts of its file a film plays, and when. All times are seconds: those of the film begin with
 * 0, and those of the file are the ones that its packets carry.
 */

import { type Input, type InputTrack, IsobmffInputFormat } from 'mediabunny'
import { type Edit, type ReadBytes, readEditLists } from '#host/engine/media/edit_list.ts'
import { MediaError } from '#host/engine/media/media_error.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

export interface Part {
  /** When it begins and ends in the film. */
  readonly at: number
  readonly end: number
  /** How far the times of the file are ahead of those of the film. */
  readonly ahead: number
}

/** Has no entry for tracks that are played whole, which most films have. */
const partsOfTracks = new WeakMap<InputTrack, readonly Part[]>()
const found = new WeakMap<Input, Promise<void>>()

/** The lengths in edit lists are rounded. */
const rounding = 0.01
/** Times behind the end of a part stand for the last moment before it. */
const lastMoment = 0.0001

/** Null for a track that is played whole, and whose times are those of the file. */
export const partsOf = (track: InputTrack): readonly Part[] | null =>
  partsOfTracks.get(track) ?? null

/**
 * To be awaited before a film is read. It also makes `getFirstTimestamp` and `computeDuration` of the
 * tracks tell times of the film; those that end in `OrNull` still tell times of the file.
 */
export function findParts(film: Input, read: ReadBytes): Promise<void> {
  const known = found.get(film)
  if (known) return known
  const finding = findPartsOf(film, read).catch((error) => {
    found.delete(film) // the phone may only have been busy
    throw error
  })
  found.set(film, finding)
  return finding
}

async function findPartsOf(film: Input, read: ReadBytes): Promise<void> {
  const isListed = (await film.getFormat()) instanceof IsobmffInputFormat
  const lists = isListed ? await readEditLists(read) : null
  if (lists) {
    const kinds = [
      [await film.getVideoTracks(), lists.pictures],
      [await film.getAudioTracks(), lists.sounds],
    ] as const
    for (const [tracks, edits] of kinds) {
      for (const [index, track] of tracks.entries()) {
        const parts = await listedParts(track, edits[index] ?? [])
        if (parts) playParts(track, parts)
      }
    }
    return
  }
  // Some recorders count on from an earlier film, or from when they were switched on.
  const start = await film.getFirstTimestamp()
  if (start <= 0) return
  for (const track of await film.getTracks()) {
    playParts(track, [{ at: 0, end: Number.POSITIVE_INFINITY, ahead: start }])
  }
}

/** Null where only padding is left out. */
async function listedParts(
  track: InputTrack,
  edits: readonly Edit[],
): Promise<readonly Part[] | null> {
  const [first, second] = edits
  if (!first) return null
  if (second && edits.some(({ speed }) => speed !== 1)) {
    throw new MediaError(MediaFailure.UNSUPPORTED, 'the film plays its parts at several speeds')
  }
  const last = (await track.computeDurationOrNull()) ?? 0
  if (!second && first.at + first.length > last - rounding) return null
  return edits.map(({ at, from, length }) => ({ at, end: at + length, ahead: from - at }))
}

function playParts(track: InputTrack, parts: readonly Part[]): void {
  partsOfTracks.set(track, parts)
  track.getFirstTimestamp = async () => {
    const first = (await track.getFirstTimestampOrNull()) ?? 0
    const [{ at, ahead } = wholeFile] = parts
    return Math.max(at, first - ahead)
  }
  track.computeDuration = async () => {
    const last = (await track.computeDurationOrNull()) ?? 0
    return Math.max(...parts.map(({ end, ahead }) => Math.min(end, last - ahead)))
  }
}

const wholeFile: Part = { at: Number.NEGATIVE_INFINITY, end: Number.POSITIVE_INFINITY, ahead: 0 }

/** The part that is played at this time, or was last; the first one before it begins. */
export function partAt(track: InputTrack, seconds: number): Part {
  const parts = partsOf(track) ?? [wholeFile]
  return parts.findLast(({ at }) => at <= seconds) ?? parts[0] ?? wholeFile
}

/** Where the file has what the film shows at this time. */
export function timeInFile(track: InputTrack, seconds: number): number {
  if (!partsOf(track)) return seconds
  const { at, end, ahead } = partAt(track, seconds)
  return Math.min(Math.max(at, seconds), end - lastMoment) + ahead
}
