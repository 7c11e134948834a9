/** What only the phone's own page asks of the album. The app asks that page. */

import type { AlbumInfo, AlbumItem } from '#platform/album.ts'
import { serviceContract } from '#platform/host_service.ts'

/** What is told by looking into the file. */
export type MediaLook = Pick<AlbumItem, 'type' | 'width' | 'height' | 'duration'>

export interface AlbumFolderService {
  /** Whether the user lets the app into the album. */
  isOpenToApp(): Promise<boolean>
  openToApp(open: boolean): Promise<void>
  /** The first one holds everything. */
  albums(): Promise<readonly AlbumInfo[]>
  /** The newest first. An empty id stands for everything. */
  items(albumId: string, first: number, count: number): Promise<readonly AlbumItem[]>
  /** Takes the next piece of a file that is on its way; `arrival` tells which one. */
  receive(arrival: string, piece: Uint8Array): Promise<void>
  /**
   * Puts the whole file into the album of that name, or into none. Answers whether it did: what is
   * neither photo nor film is thrown away.
   */
  keep(arrival: string, album: string, name: string): Promise<boolean>
}

export const albumFolderChannel = serviceContract<AlbumFolderService>('plumo.stand_in/album')
