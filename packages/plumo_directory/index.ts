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
 * A file name for what is found at an address, another one for each: the last part of its path, without
 * signs that mean something to a file system, and a hash of the whole address. Servers give many files
 * the same last part, such as "audio.m4a".
 */
export function parseFileNameFromUrl(url: string): string {
  const path = URL.canParse(url) ? new URL(url).pathname : ''
  const last = path.slice(path.lastIndexOf('/') + 1).replace(/[^\w.-]/g, '')
  const [, name = '', ending = ''] = /^\.*(.*?)(\.\w{1,8})?$/.exec(last) ?? []
  return `${name.slice(0, kLongestName)}_${md5Hex(url)}${ending}`
}

/** File systems take names of up to 255 bytes. */
const kLongestName = 100
