/** The phone's album for the app: the device lists it, the media engine draws its pictures. */

import type { AlbumFolderService } from '#host/device/native/album_contract.ts'
import type { PicturesService } from '#host/engine/media/pictures_contract.ts'
import { serveBridge } from '#host/serve_bridge.ts'
import { files } from '#platform/files.ts'
import type { HostLink } from '#platform/host_link.ts'
import { PlatformException } from '#platform/standard_codec.ts'

export const albumChannel = 'plugins.tovi/plumo_album'

export function serveAlbum(
  link: HostLink,
  album: AlbumFolderService,
  pictures: PicturesService,
  openSettings: () => void,
): void {
  const guarded =
    <Request, Reply>(answer: (request: Request) => Promise<Reply>) =>
    async (request: unknown) => {
      if (await album.isOpenToApp()) return answer(request as Request)
      throw new PlatformException('needPermission', 'the user has not opened the album to the app')
    }

  serveBridge(albumChannel, link, {
    getAlbumList: guarded(async () => ({ data: await album.albums() })),
    getAssetList: guarded(async ({ albumId, loc, len }: ItemsRequest) => ({
      data: await album.items(albumId, loc, len),
    })),
    getMediaImage: guarded(({ assetId, width, height }: PictureRequest) =>
      pictures.picture(assetId, width, height),
    ),
    /** Items lie on the phone at full size already, and their ids are their paths. */
    getFullSizeFile: guarded(async ({ assetId }: ItemRequest) => {
      if (await files.info(assetId)) return assetId
      throw new PlatformException('missing', `"${assetId}" has left the album`)
    }),
    async disposeRequest(request) {
      const { assetId } = request as ItemRequest
      await pictures.giveUp(assetId)
      return assetId
    },
    goPermissionSetting: openSettings,
  })
}

interface ItemRequest {
  readonly assetId: string
}
interface PictureRequest extends ItemRequest {
  readonly width: number
  readonly height: number
}
interface ItemsRequest {
  readonly albumId: string
  readonly loc: number
  readonly len: number
}
