/**
 * Maps the app's paths to the disk. The app names its files by a few fixed roots; all of these are
 * folders within the data folder, and neither ".." nor a symbolic link leads out of them. Their
 * owner alone can read them.
 */

import { randomUUID } from 'node:crypto'
import { lstatSync, mkdirSync } from 'node:fs'
import { join } from 'node:path'
import { deleteIfPossible } from '#host/device/delete_files.ts'
import { directories } from '#platform/files.ts'
import { PlatformException } from '#platform/standard_codec.ts'

export interface Roots {
  /** The folder that holds the roots and nothing else. */
  readonly folder: string
  /**
   * Resolves a path to its place on disk, whether it exists or not; throws for one outside the
   * roots.
   */
  resolve(path: string): string
  /** A path for a temporary file on the same disk. The next start deletes what is left there. */
  newPart(): string
  /** Deletes the app's temporary files, if possible. */
  emptyTemporary(): void
}

const ownerOnly = 0o700
const names = Object.values(directories).map((path) => path.slice(1))

export function createRoots(dataFolder: string): Roots {
  const folder = join(dataFolder, 'files')
  mkdirSync(folder, { recursive: true, mode: ownerOnly })
  const parts = join(dataFolder, 'parts')
  // Left by work that ended with the last run.
  deleteIfPossible(parts)
  mkdirSync(parts, { recursive: true })
  for (const name of names) mkdirSync(join(folder, name), { recursive: true })

  return {
    folder,
    resolve(path) {
      // Paths come from outside and may be of any type.
      if (typeof path !== 'string' || !path.startsWith('/')) refuse(path)
      // On some systems a backslash separates folders too.
      if (/[\0\\]/.test(path)) refuse(path)
      const segments = path.split('/').filter((segment) => segment !== '' && segment !== '.')
      if (!names.includes(segments[0] ?? '') || segments.includes('..')) refuse(path)
      let place = folder
      for (const segment of segments) {
        place = join(place, segment)
        if (isLink(place)) refuse(path)
      }
      return place
    },
    newPart: () => join(parts, randomUUID()),
    emptyTemporary: () => deleteIfPossible(join(folder, directories.temporary)),
  }
}

function isLink(place: string): boolean {
  try {
    return lstatSync(place, { throwIfNoEntry: false })?.isSymbolicLink() ?? false
  } catch {
    // A path below a file, or with too long a name, is no link; using it fails later.
    return false
  }
}

function refuse(path: unknown): never {
  throw new PlatformException('forbidden', `${JSON.stringify(path)} is no path of this app`)
}
