/** Uploads into the album: files of any size, in chunks. */

import { appendFile, mkdir } from 'node:fs/promises'
import { deleteIfPossible } from '#host/device/delete_files.ts'
import type { DeviceContext } from '#host/device/device_context.ts'
import { freePath } from '#host/device/native/add_copy.ts'
import { type AlbumFolderService, albumFolder } from '#host/device/native/album_contract.ts'
import { deletePatiently, renamePatientlySync } from '../../../scripts/patient_files.js'

export function albumUploads({
  roots,
  pageGone,
}: DeviceContext): Pick<AlbumFolderService, 'receive' | 'keep'> {
  // From the id of an upload to the file that collects its pieces. An entry lives from the first
  // piece until `keep` ends or a piece cannot be written.
  const parts = new Map<string, string>()
  pageGone.addEventListener('abort', () => {
    for (const part of parts.values()) deleteIfPossible(part)
  })

  async function forget(uploadId: string, part: string) {
    // The entry goes before the wait, so a piece that comes meanwhile starts a new file instead of
    // growing the one being deleted.
    parts.delete(uploadId)
    await deletePatiently(part)
  }

  return {
    async receive(uploadId, piece) {
      // Pieces carry no position: they land in the order of the calls.
      const part = parts.get(uploadId) ?? roots.newPart()
      parts.set(uploadId, part)
      try {
        await appendFile(part, piece)
      } catch (error) {
        await forget(uploadId, part) // frees the room on a full disk
        throw error
      }
    },
    async keep(uploadId, album, name) {
      const part = parts.get(uploadId)
      if (!part) throw new Error('no piece of this file has come')
      try {
        const { readMediaMetadata } = await import('#host/device/native/album_metadata.ts')
        // The content decides, not the name. On false, `finally` still deletes the part.
        if (!(await readMediaMetadata(part))) return false
        const folder = album ? `${albumFolder}/${plainSegment(album)}` : albumFolder
        await mkdir(roots.resolve(folder), { recursive: true })
        // No `await` stands between finding the free name and taking it, so no other upload of
        // this process gets in between.
        renamePatientlySync(part, roots.resolve(freePath(plainSegment(name), folder, roots)))
        return true
      } finally {
        await forget(uploadId, part)
      }
    },
  }
}

/** Sanitizes a file name from outside: one plain path segment, and no hidden file. */
const plainSegment = (name: string) => name.replace(/^\.+|[/\\\p{Cc}]/gu, '_')
