/** Where the page finds the films and sounds that it plays. */

import { webAddress } from '#platform/device_info.ts'
import { files } from '#platform/files.ts'

/** Takes a path of the phone, with or without "file://" before it, or a web address. */
export function playableAddress(url: string): string {
  const path = url.replace(/^file:\/\//, '')
  if (!path.startsWith('/')) return webAddress(url)
  // Players remember what they found at an address, even when the file has been written anew.
  return `${files.url(path)}?${crypto.randomUUID()}`
}
