/** Tells whether a file has been overwritten, for the keys of caches. */

import { MediaError } from '#host/engine/media/media_error.ts'
import { files } from '#platform/files.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

/** Changes with every write. Throws where there is no file. */
export async function fileVersion(path: string): Promise<string> {
  const info = await files.info(path)
  if (!info || info.isDirectory) {
    throw new MediaError(MediaFailure.GONE, `there is no file ${path}`)
  }
  return `${info.modifiedAt}:${info.size}`
}
