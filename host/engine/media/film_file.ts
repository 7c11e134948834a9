/** Opens videos and sounds on the phone: a pool of demuxers that all readers of a file share. */

import {
  ALL_FORMATS,
  CustomSource,
  type EncodedPacket,
  Input,
  type InputVideoTrack,
} from 'mediabunny'
import { mendColourBoxes } from '#host/engine/media/colour_box.ts'
import { fileVersion } from '#host/engine/media/file_version.ts'
import { FirstReads } from '#host/engine/media/first_reads.ts'
import { MediaError, readingError } from '#host/engine/media/media_error.ts'
import { playedDuration } from '#host/engine/media/played_duration.ts'
import { findParts } from '#host/engine/media/played_parts.ts'
import { files } from '#platform/files.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

interface OpenFilm {
  readonly input: Input
  readers: number
}

/** Open demuxers by path and version, in LRU order. */
const open = new Map<string, OpenFilm>()
const mostOpen = 8
const firstReads = new WeakMap<Input, FirstReads>()

/** A reference to an open demuxer, which stays open until it is released. */
export interface OpenFilmHandle {
  readonly film: Input
  release(): void
}

/**
 * For those who read a file over a longer time. The container format is told by the content: a file
 * that is no video and no sound fails with the first read.
 */
export async function openFilmFile(path: string): Promise<OpenFilmHandle> {
  const key = `${path}:${await fileVersion(path)}`
  const film = open.get(key) ?? { input: newInput(path), readers: 0 }
  open.delete(key)
  open.set(key, film)
  film.readers += 1
  return {
    film: film.input,
    release() {
      film.readers -= 1
      closeIdleFilms(mostOpen)
    },
  }
}

/** Keeps the file open for as long as `read` runs. */
export async function readFilm<Result>(
  path: string,
  read: (film: Input) => Promise<Result>,
): Promise<Result> {
  const { film, release } = await openFilmFile(path)
  try {
    return await read(film)
  } finally {
    release()
  }
}

/** Makes the tracks tell times of the film, where those of its file are others. */
export async function findPlayedParts(film: Input): Promise<void> {
  const reads = firstReads.get(film)
  if (!reads) return
  await findParts(film, reads.readAgain)
  reads.forget()
}

/** The video tracks that are ready for decoding, by their films. */
const videoTracks = new WeakMap<Input, Promise<InputVideoTrack>>()

/** The video track. Throws a `MediaError` where there is none, or where its codec cannot be decoded. */
export function videoTrack(film: Input): Promise<InputVideoTrack> {
  const known = videoTracks.get(film)
  if (known) return known
  const track = findVideoTrack(film).catch((error) => {
    videoTracks.delete(film) // the phone may only have been busy
    throw readingError(error)
  })
  videoTracks.set(film, track)
  return track
}

async function findVideoTrack(film: Input): Promise<InputVideoTrack> {
  const track = await film.getPrimaryVideoTrack()
  if (!track) throw new MediaError(MediaFailure.UNSUPPORTED, 'the file has no picture')
  if (!(await track.canDecode())) {
    const codec = (await track.getCodec()) ?? 'this format'
    throw new MediaError(MediaFailure.UNSUPPORTED, `films in ${codec} cannot be decoded here`)
  }
  const config = await track.getDecoderConfig()
  if (config && !config.colorSpace?.matrix) {
    const colorSpace = await assumedColourSpace(track)
    track.getDecoderConfig = async () => ({ ...config, colorSpace })
  }
  await findPlayedParts(film)
  const pictures = track.computeDuration.bind(track)
  track.computeDuration = async () => playedDuration(film, await pictures())
  if ((await track.getCodec()) === 'avc') {
    const packetType = track.determinePacketType.bind(track)
    track.determinePacketType = async (packet) =>
      hidesItsSlices(packet) ? null : await packetType(packet)
  }
  return track
}

/**
 * Slow motion of some phones: one unit, announced as a prefix, holds all others of the packet. Its
 * type cannot be told from outside, so that the container's word counts.
 */
function hidesItsSlices({ data }: EncodedPacket): boolean {
  const [first = 0, second = 0, third = 0, fourth = 0, header = 0] = data
  const length = ((first << 24) | (second << 16) | (third << 8) | fourth) >>> 0
  return (header & 0x1f) === prefixUnit && length === data.length - 4
}

/** The type of such units in H.264. */
const prefixUnit = 14

/** The colour space that browsers assume for untagged videos: BT.601 for SD, BT.709 for HD. */
async function assumedColourSpace(track: InputVideoTrack): Promise<VideoColorSpaceInit> {
  const isSmall = (await track.getSquarePixelHeight()) < 720
  const name = isSmall ? 'smpte170m' : 'bt709'
  return { matrix: name, primaries: name, transfer: name, fullRange: false }
}

/**
 * Closes unused demuxers, least recently used first, until so many are left. A film that is asked
 * for again reopens.
 */
export function closeIdleFilms(mostLeft = 0): void {
  for (const [key, film] of open) {
    if (open.size <= mostLeft) return
    if (film.readers > 0) continue
    open.delete(key)
    film.input.dispose()
  }
}

function newInput(path: string): Input {
  const reads = new FirstReads((start, end) => files.read(path, start, end))
  const source = new CustomSource({
    getSize: async () => (await files.info(path))?.size ?? 0,
    read: async (start, end) => mendColourBoxes(await reads.read(start, end)),
    prefetchProfile: 'fileSystem',
    maxCacheSize: 16 * 1024 ** 2,
    // A failed prefetch is ignored: the read that needs those bytes fails itself.
    handleUnhandledError() {},
  })
  const film = new Input({ source, formats: ALL_FORMATS })
  firstReads.set(film, reads)
  return film
}
