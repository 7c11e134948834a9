/** Remembers paths of files, each with the length that the file must still have. */

import { CacheManager } from '#app/cache/cache_manager.ts'
import { checkAlbumId } from '#packages/plumo_album_search/index.ts'
import { files } from '#platform/files.ts'

interface StoredFile {
  readonly path: string
  readonly lastModified: number
  readonly length: number
  readonly md5: null
}

export async function writeFileRecord(path: string): Promise<string> {
  const found = await files.info(path)
  if (!found || found.isDirectory) throw new Error(`there is no file "${path}" to remember`)
  const { modifiedAt: lastModified, size: length } = found
  return JSON.stringify({ path, lastModified, length, md5: null } satisfies StoredFile)
}

export async function readFileRecord(stored: string): Promise<string | null> {
  const { path, length }: StoredFile = JSON.parse(stored)
  return (await files.info(path))?.size === length ? path : null
}

/**
 * The cache owns its files: those that have changed or expired are deleted. Files in the phone's
 * album belong to the user and are kept; earlier versions have recorded exported films here.
 */
export const fileCacheManager = new CacheManager({
  type: 'file',
  write: writeFileRecord,
  read: readFileRecord,
  async clear(stored) {
    const { path }: StoredFile = JSON.parse(stored)
    if (!(await checkAlbumId(path))) await files.remove(path)
  },
})
