/** Photos on the phone. */

import { files } from '#platform/files.ts'

/** The photo as it is looked at, whichever way the camera was held. Whoever asks closes it. */
export async function readPhoto(path: string): Promise<ImageBitmap> {
  const response = await fetch(files.url(path), { cache: 'no-cache' })
  if (!response.ok) throw new Error(`there is no file ${path}`)
  try {
    return await createImageBitmap(await response.blob(), { imageOrientation: 'from-image' })
  } catch {
    throw new Error(`${path} is no photo`)
  }
}
