/** Where downloads are kept. */

import { deviceInfo } from '#platform/device_info.ts'
import { directories } from '#platform/files.ts'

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

/** The last part of an address; the whole address where it ends in "/". */
export function parseFileNameFromUrl(url: string): string {
  return url.slice(url.lastIndexOf('/') + 1) || url
}
