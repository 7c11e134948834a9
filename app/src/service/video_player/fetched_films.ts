/** Where own films lie that were fetched from the server, to be published or kept. */

import { createSavePath, parseFileNameFromUrl } from '#packages/plumo_directory/index.ts'
import { files } from '#platform/files.ts'

const inFolder = (name: string) => createSavePath('res', name, { saveToExternal: true })

export const placeOfFilm = (url: string) => inFolder(parseFileNameFromUrl(url))

/** An iPhone keeps folders with other things beside them. */
export async function clearFetchedFilms(): Promise<void> {
  for (const name of await files.list(inFolder(''))) {
    const found = await files.info(inFolder(name))
    if (found && !found.isDirectory) await files.remove(inFolder(name))
  }
}
