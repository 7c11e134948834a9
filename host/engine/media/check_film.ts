/** Finds out whether a film can be shown, before any work goes into it. */

import { EncodedPacketSink, type Input } from 'mediabunny'
import { FrameDecoder } from '#host/engine/compositor/frame_decoder.ts'
import { readFilm, videoTrack } from '#host/engine/media/film_file.ts'
import { MediaError, readingError } from '#host/engine/media/media_error.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

const checked = new WeakMap<Input, Promise<void>>()

/**
 * Throws a `MediaError` for a film that breaks off, and for one whose pictures cannot be decoded: a
 * codec that the phone knows does not mean that it can, as with encrypted films.
 */
export function checkFilm(path: string): Promise<void> {
  return readFilm(path, async (film) => {
    const check = checked.get(film) ?? checkOpenFilm(path, film)
    checked.set(film, check)
    await check.catch((error) => {
      checked.delete(film) // the phone may only have been busy
      throw error
    })
  })
}

async function checkOpenFilm(path: string, film: Input): Promise<void> {
  const packets = new EncodedPacketSink(await videoTrack(film))
  if (!(await packets.getPacket(Number.POSITIVE_INFINITY, { metadataOnly: true }))) {
    throw new MediaError(MediaFailure.DAMAGED, 'the film breaks off')
  }
  const decoder = new FrameDecoder(path)
  try {
    await decoder.at(0)
  } catch (error) {
    throw readingError(error, MediaFailure.UNSUPPORTED)
  } finally {
    decoder.close()
  }
}
