/** Makes the paths under which downloads are kept. */

import { deviceInfo } from '#platform/device_info.ts'
import { directories } from '#platform/files.ts'
import { md5Hex } from '#toolkit/md5_hex.ts'

/**
 * The path of a file in a folder of the app, or of the phone's shared storage where it has one. The
 * name may come from a server: it never leads out of the folder.
 */
export function createSavePath(
  category: string,
  saveName: string,
  { saveToExternal = false } = {},
): string {
  const isShared = saveToExternal && deviceInfo().platform === 'android'
  const root = isShared ? directories.external : directories.documents
  return `${root}/${category}/${saveName.replace(/[/\\]|^\.+$/g, '_')}`
}

/**
 * The file name of a download, made from the id by which it is known, or else from its source: an
 * address or a path, whose ending it keeps.
 */
export function fileNameOf(id: string, source: string): string {
  const path = URL.canParse(source) ? new URL(source).pathname : source
  return md5Hex(id || source) + (/\.\w{1,8}$/.exec(path)?.[0] ?? '')
}
