/** The photos and films of the phone's album. */

import { type AlbumInfo, type AlbumItem, albumChannel } from '#platform/album.ts'
import { bridgeToHost } from '#platform/bridge.ts'
import { deviceInfo } from '#platform/device_info.ts'

export {
  type AlbumInfo,
  type AlbumItem,
  filmType,
  needsPermission,
  photoType,
} from '#platform/album.ts'

const host = bridgeToHost(albumChannel)

/** More than any album holds. */
const kAll = 10_000_000

export async function getAlbumList(): Promise<readonly AlbumInfo[]> {
  return (await host.getAlbumList()).data
}

/** The album's items from the place `loc` on, in the order in which they are shown. */
export async function getMediaList(
  albumId: string,
  loc: number,
  len = kAll,
): Promise<readonly AlbumItem[]> {
  return (await host.getAssetList({ albumId, mediaType: 0, loc, len })).data
}

/** A small picture, encoded, as large as a box of this size needs to be covered. */
export const getMediaImage = (assetId: string, width: number, height: number) =>
  host.getMediaImage({ assetId, path: null, width, height, format: 0, quality: 100 })

/** The path of a file with the item at full size. */
export const getFullSizeFile = (assetId: string) =>
  host.getFullSizeFile(deviceInfo().platform === 'ios' ? { assetId, format: 1 } : { assetId })

/** Leads the user to where the album can be opened to the app. */
export const goPermissionSetting = () => host.goPermissionSetting()

/** Gives up the pictures of an item that are still being drawn. */
export const disposeRequest = (assetId: string) => host.disposeRequest({ assetId })
