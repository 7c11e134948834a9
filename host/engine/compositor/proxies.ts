/**
 * Proxies: small copies of clips with a GOP of half a second, for the preview alone. Cameras put a
 * key frame every two seconds or more, and a seek must decode all frames from there on. Exports and
 * stills read the clips themselves.
 */

import type { Film } from '#host/engine/compositor/film.ts'
import { hasRareKeyFrames, isWhole, writeProxy } from '#host/engine/compositor/proxy_film.ts'
import { makeRoom, proxyPath } from '#host/engine/compositor/proxy_folder.ts'
import type { FilePicture, Layer, Scene, Step } from '#host/engine/compositor/scene.ts'
import { fileVersion } from '#host/engine/media/file_version.ts'
import { isPhoto } from '#host/engine/media/photo_file.ts'
import { isUrgentWorkDone } from '#host/engine/media/urgent_work.ts'
import { files } from '#platform/files.ts'

/** Debounce in milliseconds: first the editor opens, and edits come together. */
const delay = 500
/** The polling interval, in milliseconds, of work that is paused. */
const rest = 100

interface Known {
  /** The version of the clip's file. */
  readonly version: string
  /** Null for photos, and for films that need no proxy or cannot have one. */
  readonly proxy: string | null
}

export class Proxies {
  private readonly known = new Map<string, Known>()
  private clips: readonly string[] = []
  private isOutdated = false
  private isWorking = false
  private making: { readonly clip: string; readonly job: AbortController } | null = null

  /**
   * The work is paused while the phone `isBusy` with what the user waits for. While it
   * `isBusyForLong`, playing or exporting a film, the decoder is closed. `onGone` is called when a
   * proxy that films read has gone, or is out of date.
   */
  constructor(
    private readonly isBusy: () => boolean,
    private readonly isBusyForLong: () => boolean,
    private readonly onGone: () => void,
  ) {}

  /** The film as the preview reads it: each clip from its proxy, as soon as there is one. */
  standInFor(film: Film): Film {
    return {
      ...film,
      sceneAt: (seconds, isPreview) => this.readProxies(film.sceneAt(seconds, isPreview)),
      comingAfter: (seconds) => film.comingAfter(seconds).map((picture) => this.proxyOf(picture)),
    }
  }

  /**
   * Makes what is missing for these clips, and ends what is being made for others. It is called after
   * each edit: a clip may have come anew under its name, and phones clear temporary files.
   */
  prepare(clips: readonly string[]): void {
    this.clips = clips
    if (this.making && !clips.includes(this.making.clip)) this.making.job.abort()
    this.isOutdated = true
    if (!this.isWorking) this.work().catch(console.error)
  }

  private async work(): Promise<void> {
    this.isWorking = true
    try {
      while (this.isOutdated) {
        await sleep(delay)
        this.isOutdated = false
        for (const clip of new Set(this.clips)) {
          await this.prepareClip(clip)
          if (this.isOutdated) break
        }
      }
    } finally {
      this.isWorking = false
    }
  }

  private async prepareClip(clip: string): Promise<void> {
    const version = await fileVersion(clip).catch(() => '')
    const before = this.known.get(clip)
    const isThere = !before?.proxy || (await files.exists(before.proxy))
    if (before?.version === version && isThere) return
    this.known.delete(clip)
    if (before?.proxy) this.onGone()
    if (!version) return // the clip has gone

    const job = new AbortController()
    this.making = { clip, job }
    try {
      this.known.set(clip, { version, proxy: await this.findOrMake(clip, version, job.signal) })
    } catch (error) {
      if (job.signal.aborted) return
      console.warn(`${clip} gets no proxy:`, error)
      this.known.set(clip, { version, proxy: null })
    } finally {
      this.making = null
    }
  }

  private async findOrMake(clip: string, version: string, signal: AbortSignal) {
    if ((await isPhoto(clip)) || !(await hasRareKeyFrames(clip))) return null
    const proxy = await proxyPath(clip, version)
    if ((await files.exists(proxy)) && (await isWhole(proxy))) return proxy
    const inUse = new Set(await Promise.all(this.clips.map(proxyOfNow)))
    const isWritten = await writeProxy(clip, proxy, signal, {
      hasRoom: (bytes) => makeRoom(bytes, inUse),
      mayBegin: async (isLarge) => {
        while (!signal.aborted && (this.isBusy() || (isLarge && !(await isUrgentWorkDone())))) {
          await sleep(rest)
        }
      },
      mayGoOn: async () => {
        while (this.isBusy() && !this.isBusyForLong() && !signal.aborted) await sleep(rest)
        return !this.isBusyForLong()
      },
    })
    return isWritten ? proxy : null
  }

  private readProxies(scene: Scene): Scene {
    const read = (layer: Layer): Layer => ({ ...layer, picture: this.proxyOf(layer.picture) })
    const steps = scene.steps.map((step): Step => {
      if (step.kind === 'transition') return { ...step, from: read(step.from), to: read(step.to) }
      return step.kind === 'layer' ? read(step) : step
    })
    return { ...scene, steps }
  }

  private proxyOf(picture: FilePicture): FilePicture {
    const proxy = this.known.get(picture.path)?.proxy
    return proxy ? { ...picture, path: proxy, proxyOf: picture.path } : picture
  }
}

/** Null where the clip has gone. */
async function proxyOfNow(clip: string): Promise<string | null> {
  const version = await fileVersion(clip).catch(() => null)
  return version && proxyPath(clip, version)
}

const sleep = (milliseconds: number) =>
  new Promise<void>((resolve) => setTimeout(resolve, milliseconds))
