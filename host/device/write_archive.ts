/** Packs a folder into a ZIP archive. */

import { createWriteStream } from 'node:fs'
import { readdir, stat } from 'node:fs/promises'
import { basename, join, relative } from 'node:path'
import { pipeline } from 'node:stream/promises'
import { ZipFile } from 'yazl'

/** Links are left out. */
export async function writeArchive(folder: string, archive: string): Promise<void> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true })
  const zip = new ZipFile()
  // From the start: files are read while others are still being added.
  const failed = new AbortController()
  zip.on('error', (error) => failed.abort(error))
  for (const entry of entries) {
    const path = join(entry.parentPath, entry.name)
    if (!entry.isFile()) continue
    const found = await stat(path).catch(() => null) // it may have gone meanwhile
    if (!found) continue
    const name = [basename(folder), ...relative(folder, path).split(/[\\/]/)].join('/')
    zip.addFile(path, name, { mode: found.mode, mtime: found.mtime })
  }
  zip.end()
  const { signal } = failed
  await pipeline(zip.outputStream, createWriteStream(archive), { signal }).catch((error) => {
    throw signal.reason ?? error
  })
}
