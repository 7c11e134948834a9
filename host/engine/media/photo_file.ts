/** Decodes photos on the phone. */

import { VideoSample } from 'mediabunny'
import { canvasFor } from '#host/engine/media/canvas.ts'
import { loadDeviceInfo } from '#platform/device_info.ts'
import { files } from '#platform/files.ts'
import { once } from '#platform/once.ts'
import type { Size } from '#proto/size.ts'

/**
 * The magic numbers of JPEG, PNG, GIF, BMP, WebP, AVIF and HEIC files, a character for each byte.
 */
const photoStart =
  /^(\xff\xd8\xff|\x89PNG|GIF8|BM|RIFF.{4}WEBP|.{4}ftyp(avif|avis|heic|heix|mif1))/s

/** Sniffs the content, whatever the name says. */
export async function isPhoto(path: string): Promise<boolean> {
  return photoStart.test(await startOf(path))
}

/** The file extension for JPEG and PNG, an empty one for other photos, and null for films. */
export async function photoEnding(path: string): Promise<string | null> {
  const start = await startOf(path)
  if (!photoStart.test(start)) return null
  if (start.startsWith('\xff\xd8')) return '.jpg'
  return start.startsWith('\x89PNG') ? '.png' : ''
}

const startOf = async (path: string) => String.fromCharCode(...(await files.read(path, 0, 12)))

const findAddresses = once(loadDeviceInfo)

/** Over HTTP large files load in half the time that they take over the link. */
async function fetchPhoto(path: string): Promise<Response> {
  await findAddresses()
  const answer = await fetch(files.url(path), { cache: 'no-store' })
  if (!answer.ok) throw new Error(`${path} cannot be read: ${answer.status}`)
  return answer
}

/** The photo upright, with its Exif orientation applied. The caller closes it. */
export async function readBitmap(path: string): Promise<ImageBitmap> {
  const photo = await (await fetchPhoto(path)).blob()
  return createImageBitmap(photo, { imageOrientation: 'from-image' }).catch(() => {
    throw new Error(`${path} is no photo`)
  })
}

/**
 * The same, scaled down to the smallest size that covers the box: a JPEG is decoded at reduced
 * scale, which takes a fraction of the time.
 */
export async function readSmallBitmap(path: string, box: Size): Promise<ImageBitmap> {
  const isJpeg = (await photoEnding(path)) === '.jpg'
  const small = isJpeg ? await readSmallJpeg(path, box).catch(() => undefined) : undefined
  if (small && small.width >= box.width && small.height >= box.height) return small
  small?.close()
  return readBitmap(path)
}

/** Undefined where the browser has no `ImageDecoder`. */
async function readSmallJpeg(path: string, box: Size): Promise<ImageBitmap | undefined> {
  if (!('ImageDecoder' in globalThis)) return undefined
  const { body } = await fetchPhoto(path)
  if (!body) return undefined
  const decoder = new ImageDecoder({
    data: body,
    type: 'image/jpeg',
    // JPEG decoders scale by eighths, the most that fit into this: at least half of it, and so the
    // box.
    desiredWidth: 2 * box.width,
    desiredHeight: 2 * box.height,
  })
  try {
    const { image } = await decoder.decode()
    const size = { width: image.displayWidth, height: image.displayHeight }
    const context = canvasFor(size, { willReadFrequently: true })
    context.drawImage(image, 0, 0)
    image.close()
    return context.canvas.transferToImageBitmap()
  } finally {
    decoder.close()
  }
}

/** The same as a `VideoSample`, for callers that also draw video frames. */
export async function readPhoto(path: string): Promise<VideoSample> {
  const photo = await readBitmap(path)
  const picture = new VideoSample(photo, { timestamp: 0 })
  photo.close()
  return picture
}
