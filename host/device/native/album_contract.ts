/** The device's half of the album, for the phone's own page. The app calls that page. */

import type { AlbumInfo, AlbumItem } from '#platform/album.ts'
import { serviceContract } from '#platform/host_service.ts'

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
