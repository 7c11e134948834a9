/** The device's half of the album, for the phone's own page. The app calls that page. */

import type { AlbumInfo, AlbumItem } from '#platform/album.ts'
import { directories } from '#platform/files.ts'
import { serviceContract } from '#platform/host_service.ts'
import { PlatformException } from '#platform/standard_codec.ts'

export const albumFolder = `${directories.external}/album`

/** Ids are no paths: they belong to the album alone. */
export const itemId = (path: string): string => path.slice(albumFolder.length + 1)

export const itemPath = (pathOrId: string): string =>
  isPath(pathOrId) ? pathOrId : `${albumFolder}/${pathOrId}`

/** For calls that take an id alone. */
export function pathOfId(id: string): string {
  if (!isPath(id)) return itemPath(id)
  throw new PlatformException('bad_id', `"${id}" is no id of an item in the album`)
}

const isPath = (pathOrId: string) => pathOrId.startsWith('/')

/** The metadata of a photo or video, read from its content. */
export type MediaMetadata = Pick<AlbumItem, 'type' | 'width' | 'height' | 'duration'>

export interface AlbumFolderService {
  /** Whether the app may read the album. */
  isOpenToApp(): Promise<boolean>
  openToApp(open: boolean): Promise<void>
  /** The first one holds everything. */
  albums(): Promise<readonly AlbumInfo[]>
  /** The newest first. An empty id stands for everything. */
  items(albumId: string, first: number, count: number): Promise<readonly AlbumItem[]>
  /** Appends the next chunk to the upload with that id. */
  receive(uploadId: string, piece: Uint8Array): Promise<void>
  /**
   * Moves the uploaded file into the album of that name, or into none. False for what is neither
   * photo nor film: that is deleted.
   */
  keep(uploadId: string, album: string, name: string): Promise<boolean>
}

export const albumFolderChannel = serviceContract<AlbumFolderService>('plumo.stand_in/album')
