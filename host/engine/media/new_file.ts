/**
 * Atomic writes for files that the engine writes over time: the file gets its name once it is
 * complete.
 */

import { StreamTarget } from 'mediabunny'
import { directories, files } from '#platform/files.ts'

export interface NewFile {
  readonly target: StreamTarget
  /** Renames the complete file to its path, in place of what was there before. */
  finish(): Promise<void>
  /** Deletes the partial file. */
  discard(): Promise<void>
}

/** A path for a partial file. What is left there is deleted when the app starts. */
export const newPart = () => `${directories.temporary}/parts/${crypto.randomUUID()}`

export function newFile(path: string): NewFile {
  const part = newPart()
  const writable = new WritableStream({
    write: ({ position, data }) => files.writeAt(part, position, data),
  })
  return {
    target: new StreamTarget(writable, { chunked: true, chunkSize: 1024 ** 2 }),
    finish: () => files.rename(part, path),
    discard: () => files.remove(part),
  }
}
