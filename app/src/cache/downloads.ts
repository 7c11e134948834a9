/** Films and sounds that are fetched from the server. Projects have copies of their own. */

import { createSavePath, parseFileNameFromUrl } from '#packages/plumo_directory/index.ts'
import { type DownloadCallBack, HttpManager } from '#packages/plumo_network/index.ts'
import { files } from '#platform/files.ts'

/** In bytes, of a film that the user has made: an export lasts ten minutes at most. */
export const kLargestFilm = 2 * 1024 ** 3

const inFilms = (name: string) => createSavePath('res', name, { saveToExternal: true })
const inSounds = (name: string) => createSavePath('res/music', name)

export const placeOfFilm = (url: string) => inFilms(parseFileNameFromUrl(url))
export const placeOfSound = (url: string) => inSounds(parseFileNameFromUrl(url))

class DownloadError extends Error {
  override readonly name = 'DownloadError'

  constructor(
    /** Of a network failure. */
    readonly kind: string,
    message: string,
  ) {
    super(message)
  }
}

/** Whether the file has come: false where another part of the app is fetching it. */
export async function fetchFile(
  url: string,
  path: string,
  options?: Pick<DownloadCallBack, 'largestFile' | 'onDownloadProgressUpdate'>,
): Promise<boolean> {
  let failure: DownloadError | undefined
  const hasCome = await HttpManager.instance.download(url, path, {
    ...options,
    onDownloadFailure(_code, message, _url, kind) {
      failure = new DownloadError(kind, `${url} cannot be fetched: ${message}`)
    },
  })
  if (failure) throw failure
  return hasCome
}

export async function clearDownloads(): Promise<void> {
  await files.remove(inSounds(''))
  // An iPhone keeps folders with other things beside the films.
  for (const name of await files.list(inFilms(''))) {
    const found = await files.info(inFilms(name))
    if (found && !found.isDirectory) await files.remove(inFilms(name))
  }
}
