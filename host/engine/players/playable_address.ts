/** The URLs from which the page plays videos and sounds. */

import { fromJson, type JsonText } from '#platform/channel_contract.ts'
import { webAddress } from '#platform/device_info.ts'
import { files } from '#platform/files.ts'
import type { PlaybackManifest } from '#platform/live_room.ts'

/** Takes a path of the phone, with or without "file://" before it, a web address, or a manifest. */
export function playableAddress(url: string): string {
  if (url.startsWith('{')) return webAddress(firstAddressIn(url as JsonText<PlaybackManifest>))
  const path = url.replace(/^file:\/\//, '')
  if (!path.startsWith('/')) return webAddress(url)
  // Cache busting: players cache by URL, even when the file has been overwritten.
  return `${files.url(path)}?${crypto.randomUUID()}`
}

/** The first representation of the manifest: there is no adaptive streaming here. */
function firstAddressIn(manifest: JsonText<PlaybackManifest>): string {
  const url = fromJson(manifest).adaptationSet[0]?.representation[0]?.url
  if (!url) throw new RangeError('the manifest names no address')
  return url
}
