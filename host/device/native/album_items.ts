/** Indexes the photos and videos of the album, a folder that users may change at any time. */

import { lstatSync, mkdirSync, readdirSync, type Stats } from 'node:fs'
import { join, sep } from 'node:path'
import type { DeviceContext } from '#host/device/device_context.ts'
import { KeyValueFile } from '#host/device/key_value_file.ts'
import { albumFolder, itemId, type MediaMetadata } from '#host/device/native/album_contract.ts'
import { type AlbumItem, filmType, photoType } from '#platform/album.ts'
import { SerialQueue } from '#platform/serial_queue.ts'

interface Known {
  /** The cache key of a file: changes with its content. */
  readonly version: string
  readonly look: MediaMetadata | null
}

const looksAtOnce = 8

/** Names all that lies in the album's folder, at any depth, with "/" as the app writes it. */
export const namesBelow = (folder: string): string[] =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((name) =>
    name.replaceAll(sep, '/'),
  )

/** Lists them, the newest first. Unchanged files come from the cache and are not opened. */
export function albumLister({ settings, roots }: DeviceContext): () => Promise<AlbumItem[]> {
  const memory = new KeyValueFile<Readonly<Record<string, Known>>>(
    join(settings.dataFolder, 'album.json'),
  )
  let known = memory.read().get('looks') ?? {}

  async function list(): Promise<AlbumItem[]> {
    const folder = roots.resolve(albumFolder)
    mkdirSync(folder, { recursive: true })
    const looks: Record<string, Known> = {}
    const items: AlbumItem[] = []

    function add(name: string, { mtimeMs, ctimeMs }: Stats, { version, look }: Known) {
      looks[name] = { version, look }
      const path = `${albumFolder}/${name}`
      const created = Math.trunc(mtimeMs)
      // A file that is moved here in place of another keeps its own `mtimeMs`.
      const modified = Math.trunc(ctimeMs)
      if (look) items.push({ id: itemId(path), path, created, modified, ...look })
    }

    const changed: (() => Promise<void>)[] = []
    // There may be thousands: synchronous calls take a fraction of the time of asynchronous ones.
    for (const name of namesBelow(folder)) {
      const place = join(folder, name)
      const info = isHidden(name) ? undefined : lstatSync(place, { throwIfNoEntry: false })
      if (!info?.isFile()) continue
      const version = `${info.size}:${info.mtimeMs}`
      const before = known[name]
      if (before?.version === version) add(name, info, before)
      else changed.push(async () => add(name, info, { version, look: await lookAt(place) }))
    }
    const waiting = changed.values()
    async function lookAtSome() {
      // Files that are deleted meanwhile, or cannot be opened, are left out this time.
      for (const look of waiting) await look().catch(() => {})
    }
    await Promise.all(Array.from({ length: looksAtOnce }, lookAtSome))

    const isNew = changed.length > 0 || Object.keys(looks).length < Object.keys(known).length
    known = looks
    if (isNew) keep(looks)
    return items.sort(newestFirst)
  }

  /** On a full phone the album is still there: the next start looks at it again. */
  function keep(looks: Readonly<Record<string, Known>>) {
    try {
      memory.set('looks', looks)
    } catch (error) {
      console.error('the index of the album cannot be written:', error)
    }
  }

  // One after the other, since each run uses the cache that the one before has filled.
  const runs = new SerialQueue()
  return () => runs.run(list)
}

const isHidden = (name: string) => /(^|\/)\./.test(name)

const newestFirst = (one: AlbumItem, other: AlbumItem) =>
  other.created - one.created || (other.path > one.path ? 1 : -1)

async function lookAt(place: string): Promise<MediaMetadata | null> {
  // Imported lazily: most starts of the phone find no new file.
  const { readMediaMetadata } = await import('#host/device/native/album_metadata.ts')
  return (await readMediaMetadata(place)) ?? lookAtName(place)
}

/**
 * Files that cannot be decoded are listed too, so that the app can say so when one is picked. They
 * count as films of one second, since the app leaves out films without a duration.
 */
function lookAtName(place: string): MediaMetadata | null {
  const size = { width: 0, height: 0 }
  if (/\.(mp4|m4v|mov|3gp|mkv|webm|avi|mpe?g)$/i.test(place)) {
    return { type: filmType, ...size, duration: 1000 }
  }
  if (/\.(jpe?g|png|gif|bmp|webp|avif|hei[cf])$/i.test(place)) {
    return { type: photoType, ...size, duration: 0 }
  }
  return null
}
