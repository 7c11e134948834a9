/** What only the phone's own page asks of the album. The app asks that page. */

/** Named as the app names these values. */
export interface AlbumInfo {
  readonly albumId: string
  readonly name: string
  /** The id of the picture that stands for it; empty where there is none. */
  readonly coverId: string
  readonly assetsCount: number
}

export interface AlbumItem extends MediaLook {
  /** Stays the same from start to start. */
  readonly id: string
  readonly path: string
  /** Milliseconds since 1970. */
  readonly created: number
}

export interface MediaLook {
  readonly type: typeof photoType | typeof filmType
  /** Upright; 0 where it cannot be told. */
  readonly width: number
  readonly height: number
  /** Milliseconds; 0 for photos. */
  readonly duration: number
}

export const photoType = 0
export const filmType = 1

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

export const albumFolderChannel = 'plumo.stand_in/album'
