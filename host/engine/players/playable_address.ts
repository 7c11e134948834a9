/** Where the page finds the films and sounds that it plays. */

import { fromJson, type JsonText } from '#platform/channel_contract.ts'
import { webAddress } from '#platform/device_info.ts'
import { files } from '#platform/files.ts'
import type { PlaybackManifest } from '#platform/live_room.ts'

/** Takes a path of the phone, with or without "file://" before it, a web address, or a manifest. */
export function playableAddress(url: string): string {
  if (url.startsWith('{')) return webAddress(firstAddressIn(url as JsonText<PlaybackManifest>))
  const path = url.replace(/^file:\/\//, '')
  if (!path.startsWith('/')) return webAddress(url)
  // Players remember what they found at an address, even when the file has been written anew.
  return `${files.url(path)}?${crypto.randomUUID()}`
}

/** The page has one network, and takes the film as it comes first. */
function firstAddressIn(manifest: JsonText<PlaybackManifest>): string {
  const url = fromJson(manifest).adaptationSet[0]?.representation[0]?.url
  if (!url) throw new RangeError('the manifest names no address')
  return url
}
