/** The photos and videos of the phone: one folder, which its picker shows too. */

import { cpSync, existsSync, renameSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import type { DeviceContext, DeviceService } from '#host/device/device_context.ts'
import { addCopy } from '#host/device/native/add_copy.ts'
import type { Roots } from '#host/device/roots.ts'
import { serveBridge } from '#host/serve_bridge.ts'
import { directories } from '#platform/files.ts'
import { type RpcService, rpcService } from '#platform/rpc.ts'
import { VideoProjectChannel } from '#proto/gen/media_pb.js'

const albumFolder = `${directories.external}/album`
const sampleAlbum = fileURLToPath(new URL('../../../assets/sample/album', import.meta.url))

export function albumService({ roots }: DeviceContext): RpcService {
  fillNewAlbum(roots)
  return rpcService(VideoProjectChannel, {
    async loadFileToAlbum({ path, deleteFile }) {
      const source = roots.resolve(path)
      let albumId: string
      try {
        albumId = await addCopy(path, albumFolder, roots)
      } catch (error) {
        console.error(error)
        return { status: false }
      }
      if (deleteFile) await rm(source)
      return { status: true, albumId }
    },
  })
}

/** The id of an item is its path. */
export const serveAlbumSearch: DeviceService = ({ roots }, link) => {
  serveBridge('plumo_album_search', link, {
    checkAlbumId: (id) => existsSync(roots.resolve(id as string)),
  })
}

/** A new phone has something to show. */
function fillNewAlbum(roots: Roots): void {
  const folder = roots.resolve(albumFolder)
  if (existsSync(folder) || !existsSync(sampleAlbum)) return
  const part = roots.newPart()
  cpSync(sampleAlbum, part, { recursive: true })
  renameSync(part, folder)
}
