/**
 * The cache of proxies: they stay for the next time that their project is opened, until newer ones
 * need the room.
 */

import { directories, files } from '#platform/files.ts'
import type { HostLink } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import { previewCopiesChannel } from '#platform/preview_copies.ts'

const folder = `${directories.support}/Caches/proxies`
/** Bytes of all proxies together. */
const mostBytes = 1024 ** 3
/** Bytes that are left free on the phone. */
const leastFreeSpace = 1024 ** 3

/** The proxy's path. It changes with the clip's file. */
export async function proxyPath(clip: string, version: string): Promise<string> {
  const key = new TextEncoder().encode(`${clip}:${version}`)
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', key))
  const name = Array.from(digest, (byte) => byte.toString(16).padStart(2, '0')).join('')
  return `${folder}/${name}.mp4`
}

/** Deletes the oldest proxies but those `inUse`; false where so many bytes still find no room. */
export async function makeRoom(bytes: number, inUse: ReadonlySet<string | null>): Promise<boolean> {
  const names = await files.list(folder)
  const proxies = await Promise.all(
    names.map(async (name) => {
      const path = `${folder}/${name}`
      const { size = 0, modifiedAt = 0 } = (await files.info(path)) ?? {}
      return { path, size, modifiedAt }
    }),
  )
  let used = proxies.reduce((sum, { size }) => sum + size, 0)
  for (const { path, size } of proxies.sort((one, other) => one.modifiedAt - other.modifiedAt)) {
    if (used + bytes <= mostBytes) break
    if (inUse.has(path)) continue
    await files.remove(path)
    used -= size
  }
  return used + bytes <= mostBytes && (await files.freeSpace()) > bytes + leastFreeSpace
}

export function servePreviewCopies(link: HostLink): void {
  serveHostService(previewCopiesChannel, link, { clear: () => files.remove(folder) })
}
