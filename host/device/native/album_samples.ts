/** The sample photos and films in the album of a new phone. */

import {
  copyFileSync,
  existsSync,
  mkdirSync,
  readdirSync,
  statSync,
  truncateSync,
  utimesSync,
  writeFileSync,
} from 'node:fs'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { deleteIfPossible } from '#host/device/delete_files.ts'
import type { Roots } from '#host/device/roots.ts'
import { directories } from '#platform/files.ts'
import { renamePatientlySync } from '../../../scripts/patient_files.js'

const sampleAlbum = fileURLToPath(new URL('../../../assets/sample/album', import.meta.url))

const megabyte = 1024 ** 2
/** Films that are too large for much that the app does; they come last in the album. */
const largeFilms = [
  { name: 'VID_20250719_051230.mp4', like: 'VID_20260718_190655.mp4', size: 230 * megabyte },
  { name: 'VID_20250816_083305.mp4', like: 'VID_20260503_153010.mp4', size: 1100 * megabyte },
]

/** Copies the samples into the album of a new phone. */
export function fillNewAlbum(roots: Roots): void {
  const folder = roots.resolve(`${directories.external}/album`)
  if (existsSync(folder) || !existsSync(sampleAlbum)) return
  const part = roots.newPart()
  try {
    copySamples(part)
    renamePatientlySync(part, folder)
  } catch (error) {
    // A phone without room starts all the same.
    console.error(`the album stays empty: ${error}`)
    deleteIfPossible(part)
  }
}

function copySamples(part: string): void {
  copyFolder(sampleAlbum, part)
  for (const { name, like, size } of largeFilms) {
    if (!addLargeFilm(join(part, name), join(part, like), size)) break
  }
  for (const name of readdirSync(part, { recursive: true, encoding: 'utf8' })) {
    const taken = dateIn(name)
    if (taken) utimesSync(join(part, name), taken, taken)
  }
}

/** In some versions of Node for Windows `cpSync` ends the process where the path has Chinese letters. */
function copyFolder(source: string, target: string): void {
  mkdirSync(target)
  for (const entry of readdirSync(source, { withFileTypes: true })) {
    const copy = entry.isDirectory() ? copyFolder : copyFileSync
    copy(join(source, entry.name), join(target, entry.name))
  }
}

/**
 * Makes a sparse file: appends a hole that takes no space on the disk. False where the file system
 * has none.
 */
function addLargeFilm(place: string, like: string, size: number): boolean {
  copyFileSync(like, place)
  const emptiness = Buffer.from('....free')
  emptiness.writeUInt32BE(size - statSync(like).size)
  writeFileSync(place, emptiness, { flag: 'a' })
  try {
    truncateSync(place, size)
    if (statSync(place).blocks * 512 < size / 2) return true
  } catch {
    // The disk has no room for it, or takes no files of this size.
  }
  deleteIfPossible(place)
  return false
}

/** The date in a file name, as phones' cameras write it. */
function dateIn(name: string): Date | null {
  const date = /_(....)(..)(..)_(..)(..)(..)\.\w+$/.exec(name)?.slice(1).map(Number)
  if (!date) return null
  const [year = 0, month = 0, ...rest] = date
  return new Date(year, month - 1, ...rest)
}
