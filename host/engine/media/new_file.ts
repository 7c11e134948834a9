/** A file that the engine writes over time: it stands under its name only once it is whole. */

import { StreamTarget } from 'mediabunny'
import { directories, files } from '#platform/files.ts'

export interface NewFile {
  readonly target: StreamTarget
  /** Gives the whole file its name, in place of what had it before. */
  finish(): Promise<void>
  /** Leaves nothing behind. */
  discard(): Promise<void>
}

/** A path for a file that is not whole yet. What is left there is deleted when the phone starts. */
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
