/** What a new phone has in its album. */

import { cpSync, existsSync, renameSync } from 'node:fs'
import { fileURLToPath } from 'node:url'
import type { Roots } from '#host/device/roots.ts'
import { directories } from '#platform/files.ts'

const sampleAlbum = fileURLToPath(new URL('../../../assets/sample/album', import.meta.url))

/** A new phone has something to show. */
export function fillNewAlbum(roots: Roots): void {
  const folder = roots.resolve(`${directories.external}/album`)
  if (existsSync(folder) || !existsSync(sampleAlbum)) return
  const part = roots.newPart()
  cpSync(sampleAlbum, part, { recursive: true })
  renameSync(part, folder)
}
