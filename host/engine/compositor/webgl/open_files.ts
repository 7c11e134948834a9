/** A cache of open files: they stay open from one scene to the next, for as long as they are visible. */

import type { FilePicture } from '#host/engine/compositor/scene.ts'
import { fileVersion } from '#host/engine/media/file_version.ts'
import { SerialQueue } from '#platform/serial_queue.ts'

/** The content of an open file. */
export interface Opened<Content> {
  /** `isAlone`: what comes after it will not be asked for at once. */
  at(seconds: number, isAlone: boolean): Content | Promise<Content>
  close(): void
}

interface OpenFile<Content> {
  /** Empty where there is no file. */
  readonly version: Promise<string>
  at(seconds: number, isAlone?: boolean): Promise<Content>
  close(): void
}

type Wanted = Pick<FilePicture, 'reader' | 'path' | 'proxyOf' | 'seconds'>

export class OpenFiles<Content> {
  /** Why files were left out, by their readers. */
  readonly failures = new Map<string, unknown>()
  private readonly known = new Map<string, OpenFile<Content>>()
  private isClosed = false

  constructor(
    private readonly open: (path: string, proxyOf?: string) => Promise<Opened<Content>>,
  ) {}

  /**
   * By their readers; what cannot be read is left out. `coming` is prefetched, and all files that are
   * in neither list are closed.
   */
  async load(
    wanted: readonly Wanted[],
    coming: readonly Wanted[] = [],
    isAlone = false,
  ): Promise<ReadonlyMap<string, Content>> {
    if (this.isClosed) return new Map()
    const inUse = new Set([...wanted, ...coming].map(keyOf))
    for (const [key, file] of this.known) {
      if (inUse.has(key)) continue
      file.close()
      this.known.delete(key)
    }
    const loaded = new Map<string, Content>()
    await Promise.all(
      wanted.map(async (picture) => {
        try {
          loaded.set(picture.reader, await this.file(picture).at(picture.seconds, isAlone))
        } catch (error) {
          // The file has gone, or was never readable: what it showed stays black.
          this.failures.set(picture.reader, error)
        }
      }),
    )
    for (const picture of coming) {
      if (this.isClosed || this.known.has(keyOf(picture))) continue
      this.file(picture)
        .at(picture.seconds)
        .catch(() => {})
    }
    return loaded
  }

  /** Invalidates files that were overwritten, and those that could not be read before. */
  async lookAgain(): Promise<void> {
    await Promise.all(
      [...this.known].map(async ([key, file]) => {
        const path = key.slice(key.indexOf('\n') + 1)
        const [before, now] = await Promise.all([file.version, versionOf(path)])
        if (before === now && now) return
        file.close()
        if (this.known.get(key) === file) this.known.delete(key)
      }),
    )
  }

  /** Closes all files for good: a scene that is still loading opens no others. */
  close(): void {
    this.isClosed = true
    for (const file of this.known.values()) file.close()
    this.known.clear()
  }

  private file({ reader, path, proxyOf }: Wanted): OpenFile<Content> {
    const key = keyOf({ reader, path })
    const known = this.known.get(key)
    if (known) return known
    const opening = this.open(path, proxyOf)
    // Serialized: a picture that is requested during the prefetch waits for it.
    const pictures = new SerialQueue()
    const file: OpenFile<Content> = {
      version: versionOf(path),
      at: (seconds, isAlone = false) =>
        pictures.run(async () => (await opening).at(seconds, isAlone)),
      close: () => void opening.then((opened) => opened.close()).catch(() => {}),
    }
    this.known.set(key, file)
    return file
  }
}

const keyOf = ({ reader, path }: Pick<Wanted, 'reader' | 'path'>) => `${reader}\n${path}`
const versionOf = (path: string) => fileVersion(path).catch(() => '')
