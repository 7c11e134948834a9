/** Tells whether a file has been overwritten, for the keys of caches. */

import { files } from '#platform/files.ts'

/** Changes with every write. Throws where there is no file. */
export async function fileVersion(path: string): Promise<string> {
  const info = await files.info(path)
  if (!info || info.isDirectory) throw new Error(`there is no file ${path}`)
  return `${info.modifiedAt}:${info.size}`
}
