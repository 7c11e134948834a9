/** Photos on the phone. */

import { VideoSample } from 'mediabunny'
import { files } from '#platform/files.ts'

/** How JPEG, PNG, GIF, BMP, WebP, AVIF and HEIC files begin, a character for each byte. */
const photoStart =
  /^(\xff\xd8\xff|\x89PNG|GIF8|BM|RIFF.{4}WEBP|.{4}ftyp(avif|avis|heic|heix|mif1))/s

/** Told by the content, whatever the name says. */
export async function isPhoto(path: string): Promise<boolean> {
  const start = await files.read(path, 0, 12)
  return photoStart.test(String.fromCharCode(...start))
}

/** The photo as it is looked at, whichever way the camera was held. Whoever asks closes it. */
export async function readBitmap(path: string): Promise<ImageBitmap> {
  const file = new Blob([new Uint8Array(await files.read(path))])
  return createImageBitmap(file, { imageOrientation: 'from-image' }).catch(() => {
    throw new Error(`${path} is no photo`)
  })
}

/** The same, for those who draw frames of films too. */
export async function readPhoto(path: string): Promise<VideoSample> {
  const photo = await readBitmap(path)
  const picture = new VideoSample(photo, { timestamp: 0 })
  photo.close()
  return picture
}
