/** The phone's albums, and the content of the one that a picker shows. */

import { showAlbumPermissionDialog } from '#app/service/account/permission_dialog_util.ts'
import * as QLog from '#app/utils/q_log.ts'
import {
  type AlbumInfo,
  type AlbumItem,
  filmType,
  getAlbumList,
  getMediaList,
  needsPermission,
} from '#packages/plumo_album/index.ts'
import { LatestRequest } from '#toolkit/latest_request.ts'
import { Notifier } from '#toolkit/notifier.ts'

/** The number of items that are shown before the rest of a large album has loaded. */
const kFirstItems = 24
/**
 * Milliseconds between the first items and the rest. A list of thousands keeps the phone and the
 * page busy, and would delay the first pictures.
 */
const kHeadStart = 300

export interface ShownMedia {
  readonly items: readonly AlbumItem[]
  /** `partly`: the rest is loading. */
  readonly state: 'loading' | 'partly' | 'complete' | 'failed'
}

interface AlbumChoice {
  readonly albums: readonly AlbumInfo[]
  /** The album that is shown. */
  readonly current: AlbumInfo | undefined
}

export class AlbumMedia {
  readonly choice = new Notifier<AlbumChoice>({ albums: [], current: undefined })
  readonly media = new Notifier<ShownMedia>({ items: [], state: 'loading' })
  private readonly requests = new LatestRequest()

  /** `isInFront`: whether the user is on the page of the picker. */
  constructor(private readonly isInFront: () => boolean) {}

  /** Shows the first album, again when it may have changed while the app was in the background. */
  async loadAlbums(): Promise<void> {
    const isNewest = this.requests.begin()
    try {
      const albums = await getAlbumList()
      if (!isNewest()) return
      this.choice.value = { ...this.choice.value, albums }
      const [first] = albums
      if (first) await this.loadMediaList(first)
      else this.media.value = { items: [], state: 'complete' }
    } catch (error) {
      if (isNewest()) this.fail(error)
    }
  }

  async loadMediaList(album: AlbumInfo): Promise<void> {
    const isNewest = this.requests.begin()
    const isKnown = album.albumId === this.choice.value.current?.albumId
    QLog.i(`loadMediaList, album:{name:${album.name}, path:${album.albumId} }`, 'PhotoPickBloc')
    this.choice.value = { ...this.choice.value, current: album }
    if (!isKnown) this.media.value = { items: [], state: 'loading' }
    try {
      const first = await getMediaList(album.albumId, 0, kFirstItems)
      if (!isNewest()) return
      // An album that is loaded again keeps its old list until then, and so its scroll position.
      if (!isKnown) this.media.value = { items: first.filter(isShown), state: 'partly' }
      await new Promise((resolve) => setTimeout(resolve, kHeadStart))
      if (!isNewest()) return
      const rest = await getMediaList(album.albumId, kFirstItems)
      if (!isNewest()) return
      this.media.value = { items: [...first, ...rest].filter(isShown), state: 'complete' }
    } catch (error) {
      if (isNewest()) this.fail(error)
    }
  }

  /** Loads the album again after a failure. */
  async reload(): Promise<void> {
    const { current } = this.choice.value
    if (current) await this.loadMediaList(current)
    else await this.loadAlbums()
  }

  dispose(): void {
    this.requests.begin()
  }

  private fail(error: unknown): void {
    QLog.e(`the album cannot be shown: ${error}`, 'PhotoPickBloc')
    this.media.value = { items: this.media.value.items, state: 'failed' }
    const isForbidden = (error as { code?: unknown }).code === needsPermission
    if (isForbidden && this.isInFront()) showAlbumPermissionDialog()
  }
}

/** Leaves out clips without a duration, which are broken. */
const isShown = ({ type, duration }: AlbumItem) => type !== filmType || duration > 0
