/** Tells a file from the one that stood under its name before. */

import { files } from '#platform/files.ts'

/** Another text for every writing of the file. Throws where there is no file. */
export async function fileVersion(path: string): Promise<string> {
  const info = await files.info(path)
  if (!info || info.isDirectory) throw new Error(`there is no file ${path}`)
  return `${info.modifiedAt}:${info.size}`
}
