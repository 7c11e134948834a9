/** Uploads into the album: files of any size, in chunks. */

import { renameSync, rmSync } from 'node:fs'
import { appendFile, mkdir, rm } from 'node:fs/promises'
import type { DeviceContext } from '#host/device/device_context.ts'
import { freePath } from '#host/device/native/add_copy.ts'
import type { AlbumFolderService } from '#host/device/native/album_contract.ts'
import { albumFolder } from '#host/device/native/album_items.ts'

export function albumArrivals({
  roots,
  pageGone,
}: DeviceContext): Pick<AlbumFolderService, 'receive' | 'keep'> {
  const parts = new Map<string, string>()
  pageGone.addEventListener('abort', () => {
    for (const part of parts.values()) rmSync(part, { force: true })
  })

  async function forget(arrival: string, part: string) {
    parts.delete(arrival)
    await rm(part, { force: true })
  }

  return {
    async receive(arrival, piece) {
      const part = parts.get(arrival) ?? roots.newPart()
      parts.set(arrival, part)
      try {
        await appendFile(part, piece)
      } catch (error) {
        await forget(arrival, part) // frees the room on a full disk
        throw error
      }
    },
    async keep(arrival, album, name) {
      const part = parts.get(arrival)
      if (!part) throw new Error('no piece of this file has come')
      try {
        const { lookAtMedia } = await import('#host/device/native/album_metadata.ts')
        if (!(await lookAtMedia(part))) return false
        const folder = album ? `${albumFolder}/${plainSegment(album)}` : albumFolder
        await mkdir(roots.resolve(folder), { recursive: true })
        renameSync(part, roots.resolve(freePath(plainSegment(name), folder, roots)))
        return true
      } finally {
        await forget(arrival, part)
      }
    },
  }
}

/** Sanitizes a file name from outside: one plain path segment, and no hidden file. */
const plainSegment = (name: string) => name.replace(/^\.+|[/\\\p{Cc}]/gu, '_')
