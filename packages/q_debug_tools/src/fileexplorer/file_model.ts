/** Lists files and folders, for the phone's own page and for the browser. */

import type { FileModel } from '#packages/q_debug_tools/contract.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { directories, files } from '#platform/files.ts'

const folder = (name: string, absolute: string, readOnly: boolean): FileModel => ({
  name,
  type: 'dir',
  absolute,
  size: null,
  lastModified: 0,
  readOnly,
})

/** The root folders. */
export function listAllDirs(): readonly FileModel[] {
  const roots =
    deviceInfo().platform === 'android'
      ? { AppDir: '/', ExtRoot: directories.external }
      : { DocumentsDir: directories.documents, SupportDir: directories.support }
  return Object.entries(roots).map(([name, path]) => folder(name, path, true))
}

/** Leaves out entries that are neither files nor folders, and those that were deleted meanwhile. */
export async function listDirectory(path: string): Promise<readonly FileModel[]> {
  const names = await files.list(path)
  const entries = await Promise.all(names.map((name) => readEntry(path, name)))
  return entries.filter((entry) => entry !== null)
}

async function readEntry(parent: string, name: string): Promise<FileModel | null> {
  const isFixed = parent === '/'
  const absolute = isFixed ? `/${name}` : `${parent}/${name}`
  // Rejects for links, which the phone does not follow.
  const info = await files.info(absolute).catch(() => null)
  if (info?.isDirectory) return folder(name, absolute, isFixed)
  return (
    info && {
      name,
      type: 'file',
      absolute,
      size: info.size,
      lastModified: info.modifiedAt,
      readOnly: false,
    }
  )
}
