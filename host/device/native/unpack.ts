/** Unpacks archives that came from the network. */

import { createWriteStream } from 'node:fs'
import { mkdir } from 'node:fs/promises'
import { dirname, join } from 'node:path'
import { pipeline } from 'node:stream/promises'
import { openPromise } from 'yauzl'

/** Writes files and folders only. The reader refuses names that lead out of the folder. */
export async function unpack(archive: string, folder: string): Promise<void> {
  await mkdir(folder, { recursive: true })
  const zip = await openPromise(archive)
  for await (const entry of zip.eachEntry()) {
    const place = join(folder, entry.fileName)
    const isFolder = entry.fileName.endsWith('/')
    await mkdir(isFolder ? place : dirname(place), { recursive: true })
    if (!isFolder) await pipeline(await zip.openReadStreamPromise(entry), createWriteStream(place))
  }
}
