/** Where films and sounds lie that were fetched from the server. Projects have copies of their own. */

import { createSavePath, parseFileNameFromUrl } from '#packages/plumo_directory/index.ts'
import { files } from '#platform/files.ts'

const inFilms = (name: string) => createSavePath('res', name, { saveToExternal: true })
const inSounds = (name: string) => createSavePath('res/music', name)

export const placeOfFilm = (url: string) => inFilms(parseFileNameFromUrl(url))
export const placeOfSound = (url: string) => inSounds(parseFileNameFromUrl(url))

export async function clearDownloads(): Promise<void> {
  await files.remove(inSounds(''))
  // An iPhone keeps folders with other things beside the films.
  for (const name of await files.list(inFilms(''))) {
    const found = await files.info(inFilms(name))
    if (found && !found.isDirectory) await files.remove(inFilms(name))
  }
}
