/** Finds out whether films and photos can be shown and heard, before any work goes into them. */

import { EncodedPacketSink, type Input, type InputVideoTrack, VideoSampleSink } from 'mediabunny'
import { fileVersion } from '#host/engine/media/file_version.ts'
import { readFilm, videoTrack } from '#host/engine/media/film_file.ts'
import { isSoundLost } from '#host/engine/media/film_sound.ts'
import { FrameDecoder } from '#host/engine/media/frame_decoder.ts'
import { MediaError, readingError } from '#host/engine/media/media_error.ts'
import { isPhoto, readSmallBitmap } from '#host/engine/media/photo_file.ts'
import { SharedSet } from '#host/engine/media/shared_set.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

type Check = 'whole' | 'picture' | 'sound'

/**
 * The checks that files have stood, by their paths and versions, and the versions of films that the
 * phone has made itself: they keep them when they are renamed.
 */
const stood = new SharedSet('plumo.host/checked films')
const running = new Map<string, Promise<boolean>>()

/**
 * Throws a `MediaError` for a film that breaks off, and for one whose pictures cannot be decoded: a
 * codec that the phone knows does not mean that it can, as with encrypted films.
 */
export async function checkFilm(path: string): Promise<void> {
  await stands('whole', path, () => readFilm(path, isWhole))
  await stands('picture', path, () => hasPicture(path))
}

/** Throws a `MediaError` for a photo or a film that gives no picture at all. */
export async function checkPicture(path: string): Promise<void> {
  try {
    await stands('picture', path, async () => {
      if (!(await isPhoto(path))) return hasPicture(path)
      ;(await readSmallBitmap(path, { width: 1, height: 1 })).close()
      return true
    })
  } catch (error) {
    throw readingError(error)
  }
}

/** Checks the film as above and, meanwhile, whether it has a sound that cannot be heard here. */
export async function checkFilmAndSound(path: string): Promise<{ readonly soundLost: boolean }> {
  const sound = stands('sound', path, async () => !(await readFilm(path, isSoundLost)))
  sound.catch(() => {}) // what is wrong with the whole film is told first
  await checkFilm(path)
  return { soundLost: !(await sound) }
}

/** Spares a film the check: it is a copy of one that has stood it, or was made of one. */
export async function trustFilm(path: string): Promise<void> {
  stood.add(await fileVersion(path))
}

/**
 * Runs a check, but not again for a version of a file that has stood it. After a failure it runs
 * again, also for those who have waited for it: the phone may only have been busy.
 */
async function stands(check: Check, path: string, run: () => Promise<boolean>): Promise<boolean> {
  const version = await fileVersion(path)
  const key = `${check}:${path}:${version}`
  const before = running.get(key)
  if (before) await before.catch(() => {})
  // Films are made also of those whose sound is lost.
  if (stood.has(key) || (check !== 'sound' && stood.has(version))) return true
  const result = run()
  running.set(key, result)
  try {
    const isStood = await result
    if (isStood) stood.add(key)
    return isStood
  } finally {
    running.delete(key)
  }
}

async function isWhole(film: Input): Promise<boolean> {
  const packets = new EncodedPacketSink(await videoTrack(film))
  if (await packets.getPacket(Number.POSITIVE_INFINITY, { metadataOnly: true })) return true
  throw new MediaError(MediaFailure.DAMAGED, 'the film breaks off')
}

async function hasPicture(path: string): Promise<boolean> {
  await readFilm(path, async (film) => checkFirstPicture(path, await videoTrack(film)))
  return true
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
