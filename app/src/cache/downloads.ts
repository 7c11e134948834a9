/** Films and sounds that are fetched from the server. Projects have copies of their own. */

import { createSavePath, fileNameOf } from '#packages/plumo_directory/index.ts'
import { type DownloadCallBack, HttpManager } from '#packages/plumo_network/index.ts'
import { files } from '#platform/files.ts'

/** The largest film that a user can have made, in bytes: an export lasts ten minutes at most. */
export const kLargestFilm = 2 * 1024 ** 3

/** Seconds after which a film or sound that was downloaded is fetched anew. */
export const kKeptFor = 7 * 24 * 60 * 60

const inFilms = (name: string) => createSavePath('res', name, { saveToExternal: true })
const inSounds = (name: string) => createSavePath('res/music', name)

/** The place of a film, by its id. The source is its address, or its path if this phone has made it. */
export const placeOfFilm = (id: string, source: string) => inFilms(fileNameOf(id, source))
export const placeOfSound = (key: string, url: string) => inSounds(fileNameOf(key, url))

class DownloadError extends Error {
  override readonly name = 'DownloadError'

  constructor(
    /** The kind of the network failure. */
    readonly kind: string,
    message: string,
  ) {
    super(message)
  }
}

/** Whether the server has refused a download, as it does where the address has expired. */
export const isRefused = (error: unknown) =>
  error instanceof DownloadError && error.kind === 'badStatus'

/** Downloads a file. Resolves with false if another part of the app is already doing that. */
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

/**
 * The same for a film, a sound or a picture. Rejects if a text has come instead, and keeps what was
 * at the path before.
 */
export async function fetchMedia(
  ...[url, path, options]: Parameters<typeof fetchFile>
): Promise<boolean> {
  const arrived = `${path}.new`
  if (!(await fetchFile(url, arrived, options))) return false
  if (await isText(arrived)) {
    await files.remove(arrived)
    throw new Error(`${url} has brought a text`)
  }
  await files.rename(arrived, path)
  return true
}

/**
 * Whether the file of a film, a sound or a picture holds a text instead, such as the page with which
 * a Wi-Fi asks for a login. The phone's engine cannot tell: it refuses films in unknown codecs alike.
 */
export async function isText(path: string): Promise<boolean> {
  const start = await files.read(path, 0, 1024).catch(() => null)
  // Media files begin with some small numbers; the smallest byte in texts is the tab.
  return start?.every((byte) => byte >= 9) ?? false
}

export async function clearDownloads(): Promise<void> {
  await files.remove(inSounds(''))
  // On an iPhone this folder holds other folders, too.
  for (const name of await files.list(inFilms(''))) {
    const found = await files.info(inFilms(name))
    if (found && !found.isDirectory) await files.remove(inFilms(name))
  }
}
