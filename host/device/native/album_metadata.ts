/**
 * Reads the metadata of photos and videos (format, size, rotation, duration) from their headers.
 */

import { type FileHandle, open } from 'node:fs/promises'
import { imageSize } from 'image-size'
import { CustomSource, Input, MATROSKA, MP4, QTFF, WEBM } from 'mediabunny'
import type { MediaMetadata } from '#host/device/native/album_contract.ts'
import { mendColourBoxes } from '#host/engine/media/colour_box.ts'
import { playedDuration } from '#host/engine/media/played_duration.ts'
import { findParts } from '#host/engine/media/played_parts.ts'
import { filmType, photoType } from '#platform/album.ts'

const photoFormats = ['jpg', 'png', 'gif', 'bmp', 'webp', 'avif', 'heic', 'heif']
const filmFormats = [MP4, QTFF, MATROSKA, WEBM]

/** Null for files that are neither photo nor film, and for films without any picture. */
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
    return await readBytes(file, 0, Math.min(length, (await file.stat()).size))
  } finally {
    await file.close()
  }
}

async function readBytes(file: FileHandle, start: number, end: number): Promise<Buffer> {
  const bytes = Buffer.alloc(end - start)
  const { bytesRead } = await file.read(bytes, 0, bytes.length, start)
  return bytes.subarray(0, bytesRead)
}

/** AVIF and HEIC photos store their rotation in an "irot" box, not in Exif. */
function hasQuarterTurn(header: Buffer): boolean {
  const box = header.indexOf('irot')
  return (
    header.toString('latin1', 4, 8) === 'ftyp' && box >= 0 && header.readUInt8(box + 4) % 2 === 1
  )
}

async function readFilmMetadata(place: string): Promise<MediaMetadata | null> {
  const file = await open(place)
  const read = async (start: number, end: number) =>
    mendColourBoxes(await readBytes(file, start, end))
  const source = new CustomSource({
    getSize: async () => (await file.stat()).size,
    read,
    handleUnhandledError() {},
  })
  const film = new Input({ source, formats: filmFormats })
  try {
    const track = await film.getPrimaryVideoTrack()
    if (!track) return null
    await findParts(film, read).catch(() => {}) // the editor tells why it cannot take the film
    const seconds = await playedDuration(film, await track.computeDuration())
    const duration = Math.round(seconds * 1000)
    if (duration === 0) return null
    return {
      type: filmType,
      width: await track.getDisplayWidth(),
      height: await track.getDisplayHeight(),
      duration,
    }
  } catch {
    return null
  } finally {
    film.dispose()
    await file.close()
  }
}
