/** The photos and films of the phone, as the app's picker lists them. */

import { methodContract } from '#platform/channel_contract.ts'

export interface AlbumInfo {
  readonly albumId: string
  readonly name: string
  /** The id of the item on the album's cover; empty for none. */
  readonly coverId: string
  /** The `modified` of that item. */
  readonly coverModified?: number
  readonly assetsCount: number
}

export const photoType = 0
export const filmType = 1

export interface AlbumItem {
  /** Stays the same from start to start. */
  readonly id: string
  /**
   * Below one of the roots in `files.ts`, as the app reads the file there. On an iPhone there may
   * be no file until `getFullSizeFile` has brought it.
   */
  readonly path: string
  readonly type: typeof photoType | typeof filmType
  /** In pixels, after rotation; 0 where unknown. */
  readonly width: number
  readonly height: number
  /** Milliseconds; 0 for photos. */
  readonly duration: number
  /** Milliseconds since 1970. */
  readonly created: number
  /**
   * When the item was last edited, in milliseconds since 1970: it keeps its id. Without this the app
   * goes on showing its old small picture.
   */
  readonly modified?: number
}

interface ItemRequest {
  readonly assetId: string
}

export interface AlbumMethods {
  /**
   * In the order in which they are shown. At the first call the host asks the user for the album;
   * if that stays closed, the app calls again at the next "resumed" while its picker is open.
   */
  getAlbumList(): { readonly data: readonly AlbumInfo[] }
  /** `len` items of an album from the place `loc` on. */
  getAssetList(request: {
    readonly albumId: string
    readonly mediaType: 0
    readonly loc: number
    readonly len: number
  }): { readonly data: readonly AlbumItem[] }
  /** A small picture of the item, encoded. */
  getMediaImage(
    request: ItemRequest & {
      readonly path: null
      readonly width: number
      readonly height: number
      readonly format: 0
      readonly quality: 100
    },
  ): Uint8Array
  /** The path of a file with the item at full size. An iPhone is told the format 1. */
  getFullSizeFile(request: ItemRequest & { readonly format?: 1 }): string
  /** Cancels the pending pictures of an item. */
  disposeRequest(request: ItemRequest): string
  /** Leads the user to where the album can be opened to the app. */
  goPermissionSetting(): void
}

export const albumChannel = methodContract<AlbumMethods>('plugins.tovi/plumo_album')

/** The code of the failure while the user has not opened the album to the app. */
export const needsPermission = 'needPermission'

export interface AlbumSearchMethods {
  /** Whether the album still has an item, or the file at a path. */
  checkAlbumId(pathOrId: string): boolean
}

export const albumSearchChannel = methodContract<AlbumSearchMethods>('plumo_album_search')
