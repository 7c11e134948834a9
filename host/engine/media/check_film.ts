/** Finds out whether films and photos can be shown, before any work goes into them. */

import { EncodedPacketSink, type Input, type InputVideoTrack, VideoSampleSink } from 'mediabunny'
import { FrameDecoder } from '#host/engine/compositor/frame_decoder.ts'
import { fileVersion } from '#host/engine/media/file_version.ts'
import { readFilm, videoTrack } from '#host/engine/media/film_file.ts'
import { MediaError, readingError } from '#host/engine/media/media_error.ts'
import { isPhoto, readSmallBitmap } from '#host/engine/media/photo_file.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

const checked = new WeakMap<Input, Promise<void>>()
/** The versions of films that the phone has made itself. They keep them when they are renamed. */
const trusted = new Set<string>()

/**
 * Throws a `MediaError` for a film that breaks off, and for one whose pictures cannot be decoded: a
 * codec that the phone knows does not mean that it can, as with encrypted films.
 */
export async function checkFilm(path: string): Promise<void> {
  if (trusted.has(await fileVersion(path))) return
  await readFilm(path, async (film) => {
    const check = checked.get(film) ?? checkOpenFilm(path, film)
    checked.set(film, check)
    await check.catch((error) => {
      checked.delete(film) // the phone may only have been busy
      throw error
    })
  })
}

/** Spares a film the check: it is a copy of one that has stood it, or was made of one. */
export async function trustFilm(path: string): Promise<void> {
  trusted.add(await fileVersion(path))
}

async function checkOpenFilm(path: string, film: Input): Promise<void> {
  const track = await videoTrack(film)
  const packets = new EncodedPacketSink(track)
  if (!(await packets.getPacket(Number.POSITIVE_INFINITY, { metadataOnly: true }))) {
    throw new MediaError(MediaFailure.DAMAGED, 'the film breaks off')
  }
  await checkFirstPicture(path, track)
}

/** Throws a `MediaError` for a photo or a film that gives no picture at all. */
export async function checkPicture(path: string): Promise<void> {
  try {
    if (trusted.has(await fileVersion(path))) return
    if (await isPhoto(path)) (await readSmallBitmap(path, { width: 1, height: 1 })).close()
    else await readFilm(path, async (film) => checkFirstPicture(path, await videoTrack(film)))
  } catch (error) {
    throw readingError(error)
  }
}

async function checkFirstPicture(path: string, track: InputVideoTrack): Promise<void> {
  if (await givesFirstPicture(track)) return
  // The first packets may be damaged, or belong to pictures from before the film begins.
  const decoder = new FrameDecoder(path)
  try {
    await decoder.at(0)
  } catch (error) {
    throw readingError(error, MediaFailure.UNSUPPORTED)
  } finally {
    decoder.close()
  }
}

/** Decodes no picture beyond it, which is most of the work where many films are checked. */
async function givesFirstPicture(track: InputVideoTrack): Promise<boolean> {
  try {
    const first = (await track.getFirstTimestampOrNull()) ?? 0 // in the file
    const picture = await new VideoSampleSink(track).getSample(first)
    picture?.close()
    return picture !== null
  } catch {
    return false
  }
}
