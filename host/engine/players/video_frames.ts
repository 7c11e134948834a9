/** The frames of a playing video: drawn on a texture, and encoded as single stills. */

import { PaintedTexture } from '#host/engine/players/painted_texture.ts'

/** The action whose first frame the app waits for. */
export type Beginning = 'start' | 'seek'

type Still = Promise<Uint8Array> | null

/**
 * Polling interval in milliseconds, and number of attempts, for the frame at the target of a seek.
 */
const lookInterval = 10
const mostLooks = 20

export class VideoFrames {
  readonly texture = new PaintedTexture()
  private readonly awaited = new Set<Beginning>()
  private readonly awaitedStills: ((still: Still) => void)[] = []
  private hasArrived = true
  private arrival = 0
  private callback = 0

  /** `onFirst` is called once the first frame after an expected start or seek is visible. */
  constructor(
    private readonly video: HTMLVideoElement,
    private readonly onFirst: (after: Beginning) => void,
    private readonly signal: AbortSignal,
  ) {
    // Before that, a callback would keep Chromium from telling where the clock of the film starts.
    video.addEventListener('loadedmetadata', () => this.awaitFrame(), { signal, once: true })
    // There is no frame callback where a seek leads to the frame that is shown already.
    video.addEventListener('seeked', () => this.arrive(), { signal })
    // The last frame before a pause may have been dropped.
    for (const event of ['pause', 'error']) {
      video.addEventListener(event, () => this.paint(), { signal })
    }
    signal.addEventListener('abort', () => {
      video.cancelVideoFrameCallback(this.callback)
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

  /** For a seek to the current position. */
  expectHere(): void {
    this.awaited.add('seek')
    this.arrive()
  }

  /** The current frame, encoded; null where the video ends before there is one. */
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
    this.awaitFrame()
  }

  /** The element may have another film after the end of this one. */
  private awaitFrame(): void {
    if (this.signal.aborted) return
    this.callback = this.video.requestVideoFrameCallback(this.onFrame)
  }

  /** The frame at the target may come later than the "seeked" event. */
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
    // A video that starts in its middle does not show its first frame before.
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

/** False also where there is no frame at the current time, as after the end of the video track. */
function showsItsPlace(video: HTMLVideoElement): boolean {
  const frame = frameOf(video)
  if (!frame) return false
  const { timestamp, duration } = frame
  frame.close()
  const place = video.currentTime * 1e6
  // Both are rounded to microseconds.
  return timestamp <= place + 1 && place <= timestamp + (duration ?? 0) + 1
}

/** Null while there is none, as between two videos. */
function frameOf(video: HTMLVideoElement): VideoFrame | null {
  try {
    return new VideoFrame(video)
  } catch {
    return null
  }
}

/** The frame is drawn synchronously: the caller may transfer it right after the call. */
async function encode(frame: VideoFrame): Promise<Uint8Array> {
  const canvas = new OffscreenCanvas(frame.displayWidth, frame.displayHeight)
  canvas.getContext('2d')?.drawImage(frame, 0, 0)
  const blob = await canvas.convertToBlob({ type: 'image/jpeg', quality: 0.9 })
  return new Uint8Array(await blob.arrayBuffer())
}
