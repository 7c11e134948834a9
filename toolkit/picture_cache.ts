/**
 * An LRU cache of thumbnails that take time to make. Concurrency is limited; the jobs run in the
 * order of the requests, and are cancelled when no view waits for them any more.
 */

import { unawaited } from '#toolkit/unawaited.ts'

export interface PictureSource {
  /** The picture's name in the cache. */
  readonly key: string
  /**
   * Gives the address of the finished picture; an object URL is revoked when it is no longer
   * needed. May reject as soon as `signal` aborts.
   */
  load(signal: AbortSignal): Promise<string>
}

type ShowPicture = (url: string) => void

interface ShowOptions {
  /** Whether the picture is loaded even when no view waits for it any more, once there is time. */
  readonly staysWanted?: boolean
  /** Called when loading fails. */
  readonly onFailure?: (() => void) | undefined
}

/**
 * Milliseconds. When more pictures are requested in so short a time than are made at once, the user
 * is flinging a list: further ones wait until there have been no new requests for as long.
 */
export const kFlingTime = 150

interface Picture {
  readonly source: PictureSource
  readonly job: AbortController
  /** The views that show the picture, with their failure callbacks. */
  readonly views: Map<ShowPicture, ShowOptions['onFailure']>
  /** Undefined until it has loaded. */
  url?: string
}

export class PictureCache {
  /** In LRU order: the one that was requested last is at the end. */
  private readonly pictures = new Map<string, Picture>()
  private readonly waiting = new Set<Picture>()
  /** When the last `atOnce` pictures were requested. */
  private requestTimes: readonly number[] = []
  private flungPast: readonly Picture[] = []
  private settling: ReturnType<typeof setTimeout> | undefined
  private busy = 0

  /**
   * `atOnce`: the number of parallel jobs. `most`: so many are kept, beside those that are shown.
   */
  constructor(
    private readonly atOnce: number,
    private readonly most: number,
  ) {}

  /** Undefined until the picture is there. */
  urlOf(key: string): string | undefined {
    return this.pictures.get(key)?.url
  }

  /**
   * Calls `view` with the picture's URL: at once if it has loaded, never if loading fails. Returns
   * the function that unsubscribes the view.
   */
  show(
    source: PictureSource,
    view: ShowPicture,
    { staysWanted, onFailure }: ShowOptions = {},
  ): () => void {
    const picture = this.pictures.get(source.key) ?? this.order(source)
    this.pictures.delete(source.key)
    this.pictures.set(source.key, picture)
    picture.views.set(view, onFailure)
    if (picture.url) view(picture.url)
    return () => {
      picture.views.delete(view)
      if (picture.url || picture.views.size > 0 || staysWanted) return
      picture.job.abort()
      this.forget(picture)
    }
  }

  /** Forgets all pictures, also those that are shown. */
  clear(): void {
    for (const picture of this.pictures.values()) {
      picture.job.abort()
      this.forget(picture)
    }
  }

  private order(source: PictureSource): Picture {
    const picture = { source, job: new AbortController(), views: new Map() }
    if (this.isFlinging()) {
      this.flungPast = [...this.flungPast, picture]
      clearTimeout(this.settling)
      this.settling = setTimeout(() => this.settle(), kFlingTime)
    } else {
      this.waiting.add(picture)
      // Deferred until all requests of the same task are known.
      queueMicrotask(() => this.makeNext())
    }
    return picture
  }

  private settle(): void {
    const staying = this.flungPast.filter(({ job }) => !job.signal.aborted)
    this.flungPast = []
    for (const picture of staying) this.waiting.add(picture)
    this.makeNext()
  }

  private isFlinging(): boolean {
    // Without a limit no picture ever waits, and the times of all requests would be kept.
    if (this.atOnce === Number.POSITIVE_INFINITY) return false
    const now = performance.now()
    const [first = now] = this.requestTimes
    const isCrowd = this.requestTimes.length === this.atOnce
    this.requestTimes = [...this.requestTimes, now].slice(-this.atOnce)
    return isCrowd && now - first < kFlingTime
  }

  private makeNext(): void {
    while (this.busy < this.atOnce && this.waiting.size > 0) {
      const inOrder = [...this.waiting]
      const next = inOrder.find(({ views }) => views.size > 0) ?? inOrder[0]
      if (next) unawaited(this.make(next), `making the picture ${next.source.key}`)
    }
  }

  private async make(picture: Picture): Promise<void> {
    const { source, job, views } = picture
    this.waiting.delete(picture)
    this.busy += 1
    try {
      const url = await source.load(job.signal)
      if (job.signal.aborted) return URL.revokeObjectURL(url)
      picture.url = url
      for (const view of views.keys()) view(url)
      this.forgetOldest()
    } catch (error) {
      if (job.signal.aborted) return
      for (const onFailure of views.values()) onFailure?.()
      throw error
    } finally {
      // The next view that asks for it tries again.
      if (!picture.url) this.forget(picture)
      this.busy -= 1
      this.makeNext()
    }
  }

  private forgetOldest(): void {
    let surplus = this.pictures.size - this.most
    for (const picture of this.pictures.values()) {
      if (surplus <= 0) return
      if (!picture.url || picture.views.size > 0) continue
      this.forget(picture)
      surplus -= 1
    }
  }

  private forget(picture: Picture): void {
    this.waiting.delete(picture)
    const { key } = picture.source
    if (this.pictures.get(key) === picture) this.pictures.delete(key)
    if (picture.url) URL.revokeObjectURL(picture.url)
  }
}
