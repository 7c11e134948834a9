import { CacheManager } from '#app/cache/cache_manager.ts'
import { readFileRecord, writeFileRecord } from '#app/cache/file_cache_manager.ts'
import { checkAlbumId } from '#packages/plumo_album_search/index.ts'
import { deviceInfo } from '#platform/device_info.ts'

const isAndroidPath = (pathOrId: string) =>
  deviceInfo().platform === 'android' && pathOrId.startsWith('/')

/**
 * Videos in the phone's album, by path or by album id. The album belongs to the user, so nothing in
 * it is ever deleted.
 */
export const mediaCacheManager = new CacheManager({
  type: 'media',
  write: (pathOrId) =>
    isAndroidPath(pathOrId) ? writeFileRecord(pathOrId) : JSON.stringify({ pathOrId }),
  async read(stored) {
    const { pathOrId }: { pathOrId?: string } = JSON.parse(stored)
    if (pathOrId === undefined) return readFileRecord(stored)
    return (await checkAlbumId(pathOrId)) ? pathOrId : null
  },
})
