/** Packs a folder into a ZIP archive, also while the app writes to its files. */

import { createWriteStream } from 'node:fs'
import { open, readdir, stat } from 'node:fs/promises'
import { basename, join, relative } from 'node:path'
import { Readable } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import { ZipFile } from 'yazl'

/** Links are left out. */
export async function writeArchive(folder: string, archive: string): Promise<void> {
  const entries = await readdir(folder, { recursive: true, withFileTypes: true })
  const zip = new ZipFile()
  // From the start: files are read while others are still being added.
  const failed = new AbortController()
  const fail = (error: unknown) => failed.abort(error)
  zip.on('error', fail)
  for (const entry of entries) {
    const path = join(entry.parentPath, entry.name)
    if (!entry.isFile()) continue
    const found = await stat(path).catch(() => null) // it may have gone meanwhile
    if (!found) continue
    const name = [basename(folder), ...relative(folder, path).split(/[\\/]/)].join('/')
    zip.addReadStreamLazy(name, { mode: found.mode, mtime: found.mtime }, (add) => {
      readNow(path).then((content) => add(null, content.on('error', fail)), fail)
    })
  }
  zip.end()
  const { signal } = failed
  await pipeline(zip.outputStream, createWriteStream(archive), { signal }).catch((error) => {
    throw signal.reason ?? error
  })
}

/** The content at its present size: a log may grow while it is read. */
async function readNow(path: string): Promise<Readable> {
  const file = await open(path).catch(() => null)
  if (!file) return Readable.from([]) // it has gone since the archive was begun
  const { size } = await file.stat()
  return file.createReadStream({ end: Math.max(0, size - 1) })
}
