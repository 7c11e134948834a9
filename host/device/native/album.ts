/** The photos and films of the phone: one folder, in which each folder is an album. */

import { existsSync } from 'node:fs'
import { join, parse } from 'node:path'
import type { DeviceContext, DeviceService } from '#host/device/device_context.ts'
import { KeyValueFile } from '#host/device/key_value_file.ts'
import { addCopy, addMoved } from '#host/device/native/add_copy.ts'
import {
  type AlbumFolderService,
  albumFolder,
  albumFolderChannel,
  itemId,
  itemPath,
} from '#host/device/native/album_contract.ts'
import { albumLister, namesBelow } from '#host/device/native/album_items.ts'
import { fillNewAlbum } from '#host/device/native/album_samples.ts'
import { albumUploads } from '#host/device/native/album_uploads.ts'
import type { Roots } from '#host/device/roots.ts'
import type { DeviceSettings } from '#host/device/settings.ts'
import { type AlbumInfo, type AlbumItem, albumSearchChannel } from '#platform/album.ts'
import { serveBridge } from '#platform/bridge.ts'
import { serveHostService } from '#platform/host_service.ts'
import { failureOf } from '#platform/media_failure.ts'
import { type RpcService, rpcService } from '#platform/rpc.ts'
import { VideoProjectChannel } from '#proto/gen/media_pb.js'

/** The films that came from the app, with the time: as on phones, their paths are found later. */
const addedAt = new Map<string, number>()
const findingTime = 2000

export function albumService({ roots, settings }: DeviceContext): RpcService {
  fillNewAlbum(roots)
  const access = albumAccess(settings)
  return rpcService(VideoProjectChannel, {
    /** Films that did not come from this app are found by their names. */
    async loadMvToSandBox({ mvId }) {
      const name = namesBelow(roots.resolve(albumFolder)).find((name) => parse(name).name === mvId)
      return { path: name ? `${albumFolder}/${name}` : '' }
    },
    async loadFileToAlbum({ path, deleteFile }) {
      roots.resolve(path) // refuses what is no path of this app
      if (!access.isOpen()) return { status: false }
      if (isInAlbum(path, roots)) return { status: true, albumId: itemId(path) }
      const add = deleteFile ? addMoved : addCopy
      try {
        const added = await add(path, albumFolder, roots)
        addedAt.set(added, Date.now())
        return { status: true, albumId: itemId(added) }
      } catch (error) {
        console.error(error)
        return { status: false, failure: failureOf(error) }
      }
    },
  })
}

export const serveAlbum: DeviceService = (context, link) => {
  const { roots, settings } = context
  serveBridge(albumSearchChannel, link, {
    checkAlbumId: (pathOrId) =>
      isInAlbum(itemPath(pathOrId), roots) &&
      Date.now() - (addedAt.get(pathOrId) ?? 0) > findingTime,
  })

  const listItems = albumLister(context)
  let listed: readonly AlbumItem[] = []
  let isJustListed = false
  const access = albumAccess(settings)
  const service: AlbumFolderService = {
    isOpenToApp: async () => access.isOpen(),
    openToApp: async (open) => access.set(open),
    async albums() {
      listed = await listItems()
      isJustListed = true
      return albumsOf(listed)
    },
    async items(albumId, first, count) {
      // `albums` has just read the folder, and later pages must belong to the same list as the
      // first.
      const isNew = first === 0 && !isJustListed
      if (isNew || listed.length === 0) listed = await listItems()
      isJustListed = false
      return itemsOf(albumId, listed).slice(first, first + count)
    },
    ...albumUploads(context),
  }
  serveHostService(albumFolderChannel, link, service)
}

const isInAlbum = (path: string, roots: Roots) =>
  path.startsWith(`${albumFolder}/`) && existsSync(roots.resolve(path))

/** Whether the app may read the album. */
function albumAccess({ dataFolder }: DeviceSettings) {
  const permissions = new KeyValueFile<boolean>(join(dataFolder, 'permissions.json'))
  return {
    isOpen: () => permissions.read().get('album') ?? true,
    set: (isOpen: boolean) => permissions.set('album', isOpen),
  }
}

function albumsOf(items: readonly AlbumItem[]): AlbumInfo[] {
  const folders = new Set(items.map(albumOf).filter(Boolean))
  return [
    describeAlbum('', '最近项目', items),
    ...Array.from(folders)
      .sort()
      .map((folder) => describeAlbum(folder, folder, itemsOf(folder, items))),
  ]
}

function describeAlbum(albumId: string, name: string, items: readonly AlbumItem[]): AlbumInfo {
  const { id: coverId = '', modified: coverModified = 0 } = items[0] ?? {}
  return { albumId, name, coverId, coverModified, assetsCount: items.length }
}

const itemsOf = (albumId: string, items: readonly AlbumItem[]) =>
  albumId ? items.filter((item) => albumOf(item) === albumId) : items

/** The folder below the album's own in which the item lies, at whatever depth; empty for none. */
function albumOf({ path }: AlbumItem): string {
  const [folder = '', ...rest] = path.slice(albumFolder.length + 1).split('/')
  return rest.length > 0 ? folder : ''
}
