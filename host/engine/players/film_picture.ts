/** The picture of a film: drawn on a texture while it plays, and given as single stills. */

import { PaintedTexture } from '#host/engine/players/painted_texture.ts'

/** What a picture can be the first one after: the start of a film, or a seek. */
export type Beginning = 'start' | 'seek'

type Still = Promise<Uint8Array> | null

/** How often, in milliseconds, and how many times the frame at a new place is looked for. */
const lookInterval = 10
const mostLooks = 20

export class FilmPicture {
  readonly texture = new PaintedTexture()
  private readonly awaited = new Set<Beginning>()
  private readonly awaitedStills: ((still: Still) => void)[] = []
  private hasArrived = true
  private arrival = 0

  /** `onFirst` is called once the first picture after an awaited beginning can be seen. */
  constructor(
    private readonly video: HTMLVideoElement,
    private readonly onFirst: (after: Beginning) => void,
    signal: AbortSignal,
  ) {
    video.requestVideoFrameCallback(this.onFrame)
    // No frame calls where a seek leads to the one that is there already.
    video.addEventListener('seeked', () => this.arrive(), { signal })
    // The last frame before a film stands still may have been left out.
    for (const event of ['pause', 'error']) {
      video.addEventListener(event, () => this.paint(), { signal })
    }
    signal.addEventListener('abort', () => {
      window.clearTimeout(this.arrival)
      this.refuseStills()
      this.texture.remove()
    })
  }

  /** Comes before the film is loaded, or before the seek. */
  expect(beginning: Beginning): void {
    this.awaited.add(beginning)
    this.hasArrived = beginning === 'start'
    window.clearTimeout(this.arrival)
  }

  /** For a seek to where the film stands already. */
  expectHere(): void {
    this.awaited.add('seek')
    this.arrive()
  }

  /** The picture of now, encoded; null where the film ends before there is one. */
  still(): Promise<Uint8Array | null> {
    const frame = this.hasArrived ? frameOf(this.video) : null
    if (!frame) return new Promise((resolve) => this.awaitedStills.push(resolve))
    const still = encode(frame)
    frame.close()
    return still
  }

  refuseStills(): void {
    for (const resolve of this.awaitedStills.splice(0)) resolve(null)
  }

  private readonly onFrame = async () => {
    const { video, texture, awaited, awaitedStills } = this
    const isAwaited = video.paused || awaited.size > 0 || awaitedStills.length > 0
    if (isAwaited || texture.canvas.checkVisibility()) await this.paint()
    video.requestVideoFrameCallback(this.onFrame)
  }

  /** The frame at a new place may come later than the news of being there. */
  private arrive(looks = 0): void {
    window.clearTimeout(this.arrival)
    if (this.video.seeking) return
    if (looks < mostLooks && !showsItsPlace(this.video)) {
      this.arrival = window.setTimeout(() => this.arrive(looks + 1), lookInterval)
      return
    }
    this.hasArrived = true
    this.paint().catch(console.error)
  }

  private async paint(): Promise<void> {
    const { video, awaited, hasArrived } = this
    // A film that begins in its middle does not show its start first.
    if (video.seeking && awaited.has('start')) return
    const frame = frameOf(video)
    if (!frame) return
    const begun = [...awaited].filter((beginning) => beginning === 'start' || hasArrived)
    for (const beginning of begun) awaited.delete(beginning)
    if (hasArrived) for (const resolve of this.awaitedStills.splice(0)) resolve(encode(frame))
    await this.texture.show(frame, begun.length > 0)
    for (const beginning of begun) this.onFirst(beginning)
  }
}

/** False also where the film has no frame for its place, as after the end of its pictures. */
function showsItsPlace(video: HTMLVideoElement): boolean {
  const frame = frameOf(video)
  if (!frame) return false
  const { timestamp, duration } = frame
  frame.close()
  const place = video.currentTime * 1e6
  // Both count in whole microseconds.
  return timestamp <= place + 1 && place <= timestamp + (duration ?? 0) + 1
}

/** Null while there is none, as between two films. */
function frameOf(video: HTMLVideoElement): VideoFrame | null {
  try {
    return new VideoFrame(video)
  } catch {
    return null
  }
}

/** The frame is drawn before this returns: it may be given away then. */
async function encode(frame: VideoFrame): Promise<Uint8Array> {
  const canvas = new OffscreenCanvas(frame.displayWidth, frame.displayHeight)
  canvas.getContext('2d')?.drawImage(frame, 0, 0)
  const blob = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
  return new Uint8Array(await blob.arrayBuffer())
}
