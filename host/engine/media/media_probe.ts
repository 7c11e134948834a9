/**
 * Probes media files: streams, codecs, sizes and durations, told by the content and not by the
 * name.
 */

import type { MessageInitShape } from '@bufbuild/protobuf'
import { imageSize } from 'image-size'
import type { InputTrack } from 'mediabunny'
import { readFilm, videoTrack } from '#host/engine/media/film_file.ts'
import { soundTrack } from '#host/engine/media/film_sound.ts'
import { isPhoto, photoEnding, readPhoto } from '#host/engine/media/photo_file.ts'
import { files } from '#platform/files.ts'
import type { ProbedFileSchema, ProbedStreamSchema } from '#proto/gen/engine/media_file_pb.js'
import type { Size } from '#proto/size.ts'

/** The display size, after rotation and pixel aspect ratio. */
export async function probeSize(path: string): Promise<Size> {
  if (await isPhoto(path)) return photoSize(path)
  return readFilm(path, async (film) => {
    const track = await videoTrack(film)
    return { width: await track.getDisplayWidth(), height: await track.getDisplayHeight() }
  })
}

/** The duration of the video track in seconds: the sound may be longer. */
export function filmDuration(path: string): Promise<number> {
  return readFilm(path, async (film) => (await videoTrack(film)).computeDuration())
}

/** A stream that cannot be decoded here counts as missing. */
export async function probeMedia(path: string): Promise<MessageInitShape<typeof ProbedFileSchema>> {
  if (await isPhoto(path)) {
    const streams = [{ ...(await photoSize(path)), codecType: 'video' }]
    return { path, streams, nbStreams: 1, videoStreamIndex: 0, audioStreamIndex: -1 }
  }
  return readFilm(path, async (film) => {
    const tracks = await film.getTracks()
    const picture = await videoTrack(film).catch(() => null)
    const sound = await soundTrack(film)
    const duration = await (picture ?? sound)?.computeDuration()
    return {
      path,
      streams: await Promise.all(tracks.map(probeTrack)),
      nbStreams: tracks.length,
      ...(duration && { duration }),
      videoStreamIndex: picture ? tracks.indexOf(picture) : -1,
      audioStreamIndex: sound ? tracks.indexOf(sound) : -1,
    }
  })
}

/** Coded sizes: readers apply rotation and pixel aspect ratio themselves. */
async function probeTrack(track: InputTrack): Promise<MessageInitShape<typeof ProbedStreamSchema>> {
  if (!track.isVideoTrack()) return { codecType: track.type }
  const { num, den } = await track.getPixelAspectRatio()
  return {
    codecType: track.type,
    width: await track.getCodedWidth(),
    height: await track.getCodedHeight(),
    rotation: await track.getRotation(),
    sampleAspectRatio: { num: BigInt(num), den: BigInt(den) },
  }
}

/**
 * For the usual formats only the header is parsed: decoding a photo takes a hundred times as long.
 */
async function photoSize(path: string): Promise<Size> {
  const known = (await photoEnding(path)) ? await sizeInHeader(path).catch(() => null) : null
  if (known) return known
  const photo = await readPhoto(path)
  const { displayWidth: width, displayHeight: height } = photo
  photo.close()
  return { width, height }
}

async function sizeInHeader(path: string): Promise<Size> {
  const { width, height, orientation = 1 } = imageSize(await files.read(path, 0, longestHeader))
  return orientation > 4 ? { width: height, height: width } : { width, height }
}

/** Bytes; the Exif thumbnails of some cameras stand in front of the size. */
const longestHeader = 256 * 1024
