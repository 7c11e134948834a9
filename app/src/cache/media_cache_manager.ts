import { CacheManager } from '#app/cache/cache_manager.ts'
import { readFileRecord, writeFileRecord } from '#app/cache/file_cache_manager.ts'
import { checkAlbumId } from '#packages/plumo_album_search/index.ts'

/**
 * Videos in the phone's album, by path or by album id. A path holds as long as its file does, since
 * the album finds a new film late. The album belongs to the user, so nothing in it is ever deleted.
 */
export const mediaCacheManager = new CacheManager({
  type: 'media',
  write: (pathOrId) =>
    pathOrId.startsWith('/') ? writeFileRecord(pathOrId) : JSON.stringify({ pathOrId }),
  async read(stored) {
    const { pathOrId }: { pathOrId?: string } = JSON.parse(stored)
    if (pathOrId === undefined) return readFileRecord(stored)
    return (await checkAlbumId(pathOrId)) ? pathOrId : null
  },
})
