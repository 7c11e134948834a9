import { CacheManager } from '#app/cache/cache_manager.ts'
import { readFileRecord, writeFileRecord } from '#app/cache/file_cache_manager.ts'
import { checkAlbumId } from '#packages/plumo_album_search/index.ts'
import { deviceInfo } from '#platform/device_info.ts'

const isAndroid = () => deviceInfo().platform === 'android'

/**
 * Videos in the phone's album, by path on Android and by album id on an iPhone. The album belongs
 * to the user, so nothing in it is ever deleted.
 */
export const mediaCacheManager = new CacheManager({
  type: 'media',
  write: (pathOrId) => (isAndroid() ? writeFileRecord(pathOrId) : JSON.stringify({ pathOrId })),
  async read(stored) {
    if (isAndroid()) return readFileRecord(stored)
    const { pathOrId }: { pathOrId: string } = JSON.parse(stored)
    return (await checkAlbumId(pathOrId)) ? pathOrId : null
  },
})
