/**
 * Reads the metadata of photos and videos (format, size, rotation, duration) from their headers.
 */

import { open } from 'node:fs/promises'
import { imageSize } from 'image-size'
import { FilePathSource, Input, MATROSKA, MP4, QTFF, WEBM } from 'mediabunny'
import type { MediaMetadata } from '#host/device/native/album_contract.ts'
import { filmType, photoType } from '#platform/album.ts'

const photoFormats = ['jpg', 'png', 'gif', 'bmp', 'webp', 'avif', 'heic', 'heif']
const filmFormats = [MP4, QTFF, MATROSKA, WEBM]

/** Null for what is neither photo nor film. */
export async function readMediaMetadata(place: string): Promise<MediaMetadata | null> {
  return (
    (await readPhotoMetadata(place, 128 * 1024)) ??
    (await readFilmMetadata(place)) ??
    // Some cameras store large Exif thumbnails in front of the size.
    (await readPhotoMetadata(place, 8 * 1024 ** 2))
  )
}

async function readPhotoMetadata(
  place: string,
  longestHeader: number,
): Promise<MediaMetadata | null> {
  const header = await readStart(place, longestHeader)
  try {
    const { width, height, type = '', orientation = 1 } = imageSize(header)
    if (!photoFormats.includes(type)) return null
    const isTurned = orientation > 4 || hasQuarterTurn(header)
    const size = isTurned ? { width: height, height: width } : { width, height }
    return { type: photoType, ...size, duration: 0 }
  } catch {
    return null
  }
}

async function readStart(place: string, length: number): Promise<Buffer> {
  const file = await open(place)
  try {
    const { size } = await file.stat()
    const start = Buffer.alloc(Math.min(length, size))
    await file.read(start, 0, start.length, 0)
    return start
  } finally {
    await file.close()
  }
}

/** AVIF and HEIC photos store their rotation in an "irot" box, not in Exif. */
function hasQuarterTurn(header: Buffer): boolean {
  const box = header.indexOf('irot')
  return (
    header.toString('latin1', 4, 8) === 'ftyp' && box >= 0 && header.readUInt8(box + 4) % 2 === 1
  )
}

async function readFilmMetadata(place: string): Promise<MediaMetadata | null> {
  const source = new FilePathSource(place, { handleUnhandledError() {} })
  const film = new Input({ source, formats: filmFormats })
  try {
    const track = await film.getPrimaryVideoTrack()
    if (!track) return null
    return {
      type: filmType,
      width: await track.getDisplayWidth(),
      height: await track.getDisplayHeight(),
      duration: Math.round((await track.computeDuration()) * 1000),
    }
  } catch {
    return null
  } finally {
    film.dispose()
  }
}
