/** Unpacks archives that came from the network. */

import { createWriteStream } from 'node:fs'
import { mkdir } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { pipeline } from 'node:stream/promises'
import { type Entry, openPromise } from 'yauzl'

/** Limits against ZIP bombs: a small archive can claim any amount of the disk. */
const largestContent = 128 * 1024 ** 2
const mostEntries = 10_000

/**
 * Writes files and folders only, no links. The reader refuses names that lead out of the folder.
 */
export async function unpack(archive: string, folder: string): Promise<void> {
  await mkdir(folder, { recursive: true })
  const zip = await openPromise(archive, { autoClose: false })
  try {
    const entries: Entry[] = []
    let size = 0
    for await (const entry of zip.eachEntry()) {
      entries.push(entry)
      // An entry that turns out to be larger than it says fails when it is read.
      size += entry.uncompressedSize
      if (size > largestContent || entries.length > mostEntries) {
        throw new RangeError('the archive holds too much')
      }
    }
    for (const entry of entries) {
      const place = join(folder, entry.fileName)
      const isFolder = entry.fileName.endsWith('/')
      await mkdir(isFolder ? place : dirname(place), { recursive: true })
      if (isFolder) continue
      await pipeline(await zip.openReadStreamPromise(entry), createWriteStream(place))
    }
  } finally {
    zip.close()
  }
}
