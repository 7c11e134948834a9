/** The phone's album for the app: the device lists it, the media engine draws its pictures. */

import { type AlbumFolderService, pathOfId } from '#host/device/native/album_contract.ts'
import type { PicturesService } from '#host/engine/media/pictures_contract.ts'
import { albumChannel, needsPermission } from '#platform/album.ts'
import { serveBridge } from '#platform/bridge.ts'
import { files } from '#platform/files.ts'
import type { HostLink } from '#platform/host_link.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** For which an iPhone gets an item from the cloud, in milliseconds. A real one may take minutes. */
const kTimeFromCloud = 3000

const sleep = (time: number) => new Promise((resolve) => setTimeout(resolve, time))

export function serveAlbum(
  link: HostLink,
  album: AlbumFolderService,
  pictures: PicturesService,
  openSettings: () => void,
): void {
  const guarded =
    <Request extends unknown[], Reply>(answer: (...request: Request) => Promise<Reply>) =>
    async (...request: Request) => {
      if (await album.isOpenToApp()) return answer(...request)
      throw new PlatformException(needsPermission, 'the user has not opened the album to the app')
    }

  /** The ids of the items that an iPhone has got from there. */
  const brought = new Set<string>()

  serveBridge(albumChannel, link, {
    getAlbumList: guarded(async () => ({ data: await album.albums() })),
    getAssetList: guarded(async ({ albumId, loc, len }) => ({
      data: await album.items(albumId, loc, len),
    })),
    getMediaImage: guarded(async ({ assetId, width, height }) =>
      pictures.picture(pathOfId(assetId), width, height),
    ),
    /** The app asks for the items that the user picks. */
    getFullSizeFile: guarded(async ({ assetId, format }) => {
      const path = pathOfId(assetId)
      const isInCloud = format === 1 && !brought.has(assetId)
      if (isInCloud) await sleep(kTimeFromCloud)
      brought.add(assetId)
      if (!(await files.info(path))) {
        throw new PlatformException('missing', `"${assetId}" has left the album`)
      }
      unawaited(pictures.checkAhead(path), `checking ${path}`)
      return path
    }),
    async disposeRequest({ assetId }) {
      await pictures.giveUp(pathOfId(assetId))
      return assetId
    },
    goPermissionSetting: openSettings,
  })
}
