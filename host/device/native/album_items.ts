/** Finds the photos and films of the album, which lie in a folder that users may change any time. */

import { lstat, mkdir, readdir } from 'node:fs/promises'
import { join } from 'node:path'
import type { DeviceContext } from '#host/device/device_context.ts'
import { KeyValueFile } from '#host/device/key_value_file.ts'
import type { MediaLook } from '#host/device/native/album_contract.ts'
import { type AlbumItem, filmType, photoType } from '#platform/album.ts'
import { directories } from '#platform/files.ts'

export const albumFolder = `${directories.external}/album`

interface Known {
  /** Changes with the file. */
  readonly version: string
  readonly look: MediaLook | null
}

const looksAtOnce = 8

/** Lists them, the newest first. Files that have not changed since the last time are not opened. */
export function albumLister({ settings, roots }: DeviceContext): () => Promise<AlbumItem[]> {
  const memory = new KeyValueFile<Readonly<Record<string, Known>>>(
    join(settings.dataFolder, 'album.json'),
  )

  async function list(): Promise<AlbumItem[]> {
    const folder = roots.resolve(albumFolder)
    await mkdir(folder, { recursive: true })
    const names = (await readdir(folder, { recursive: true })).filter((name) => !isHidden(name))
    const before = memory.read().get('looks') ?? {}
    const looks: Record<string, Known> = {}
    const items: AlbumItem[] = []

    async function find(name: string) {
      const place = join(folder, name)
      const info = await lstat(place)
      if (!info.isFile()) return
      const version = `${info.size}:${info.mtimeMs}`
      const old = before[name]
      const known = old?.version === version ? old : { version, look: await lookAt(place) }
      looks[name] = known
      const path = `${albumFolder}/${name}`
      const created = Math.trunc(info.mtimeMs)
      if (known.look) items.push({ id: path, path, created, ...known.look })
    }
    const waiting = names.values()
    async function findSome() {
      // Files that are deleted meanwhile, or cannot be opened, are left out this time.
      for (const name of waiting) await find(name).catch(() => {})
    }
    await Promise.all(Array.from({ length: looksAtOnce }, findSome))
    if (Object.entries(looks).some(([name, known]) => known !== before[name])) {
      memory.set('looks', looks)
    }
    return items.sort(newestFirst)
  }

  // One after the other, since each run uses the results of the one before.
  let latest = Promise.resolve<AlbumItem[]>([])
  return () => {
    latest = latest.then(list, list)
    return latest
  }
}

const isHidden = (name: string) => /(^|\/)\./.test(name)

const newestFirst = (one: AlbumItem, other: AlbumItem) =>
  other.created - one.created || (other.path > one.path ? 1 : -1)

async function lookAt(place: string): Promise<MediaLook | null> {
  // Loaded with the first new file: most starts of the phone find none.
  const { lookAtMedia } = await import('#host/device/native/album_looks.ts')
  return (await lookAtMedia(place)) ?? lookAtName(place)
}

/**
 * Files that cannot be decoded are listed too, so that the app can say so when one is picked. They
 * count as films of one second, since the app leaves out films without a duration.
 */
function lookAtName(place: string): MediaLook | null {
  const size = { width: 0, height: 0 }
  if (/\.(mp4|m4v|mov|3gp|mkv|webm|avi|mpe?g)$/i.test(place)) {
    return { type: filmType, ...size, duration: 1000 }
  }
  if (/\.(jpe?g|png|gif|bmp|webp|avif|hei[cf])$/i.test(place)) {
    return { type: photoType, ...size, duration: 0 }
  }
  return null
}
