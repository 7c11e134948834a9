/** Decodes the frames of one video, mostly in sequence: seeks only where that is faster. */

import type { InputVideoTrack, VideoSample } from 'mediabunny'
import { type OpenFilmHandle, openFilmFile, videoTrack } from '#host/engine/media/film_file.ts'
import { framesPastDamage } from '#host/engine/media/film_frames.ts'
import { keyFrameAt } from '#host/engine/media/key_frame.ts'
import { MediaError } from '#host/engine/media/media_error.ts'
import { pictureLoad } from '#host/engine/media/picture_load.ts'
import { partsOf } from '#host/engine/media/played_parts.ts'
import { seekPointBefore } from '#host/engine/media/seek_points.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

/** Seconds that are decoded without looking for a later key frame. */
const shortWay = 0.5
/**
 * Tolerance in seconds for the start of a frame: callers may round times to hundredths, and
 * cameras' timestamps have jitter. At high frame rates, half a frame.
 */
const tolerance = 0.009
const leastTolerance = 0.001
const toleranceAfter = ({ duration }: VideoSample) =>
  Math.max(leastTolerance, Math.min(tolerance, duration / 2))

export class FrameDecoder {
  private readonly file: Promise<OpenFilmHandle>
  private readonly track: Promise<InputVideoTrack>
  /** Null also while `current` was decoded alone. */
  private running: AsyncGenerator<VideoSample, void> | null = null
  private run = new AbortController()
  private current: VideoSample | null = null
  private next: VideoSample | null = null
  private isClosed = false

  /** The video stays open until `close`. What cannot be read fails with the first frame. */
  constructor(
    path: string,
    private readonly readFrames = framesPastDamage,
  ) {
    this.file = openFilmFile(path)
    this.track = this.file.then(({ film }) => videoTrack(film))
    this.track.catch(() => {}) // handled with the first frame
  }

  /**
   * The frame at this time, clamped to the first and the last one, and open until the next call.
   * Calls must not overlap. `isAlone`: the frames after it will not be asked for at once.
   */
  async at(seconds: number, isAlone = false): Promise<VideoSample> {
    if (!(await this.isOnTheWay(seconds, isAlone))) await this.startAt(seconds, isAlone)
    for (;;) {
      const { current } = this
      const time = seconds + (current ? toleranceAfter(current) : 0)
      if (current && endOf(current) > time) return current
      const next = this.next ?? (await this.running?.next())?.value ?? null
      if (this.isClosed) {
        next?.close()
        throw new Error('the film was closed')
      }
      this.next = next
      if (!current && !next) {
        throw new MediaError(MediaFailure.UNSUPPORTED, 'the film gives no picture')
      }
      if (current && (!next || next.timestamp > time)) return current
      current?.close()
      this.current = next
      this.next = null
    }
  }

  /** A pending call of `at` rejects. */
  close(): void {
    this.isClosed = true
    this.stop()
    this.file.then((file) => file.release()).catch(() => {}) // it was never opened
  }

  /** Whether decoding on gets there before a seek: no later key frame lies between. */
  private async isOnTheWay(time: number, isAlone: boolean): Promise<boolean> {
    const { current } = this
    if (!current || time + toleranceAfter(current) < current.timestamp) return false
    if (!this.running) return isAlone && time + toleranceAfter(current) < endOf(current)
    if (time < Math.max(current.timestamp + shortWay, this.next?.timestamp ?? 0)) return true
    const start = await seekPointBefore(await this.track, time, { metadataOnly: true })
    return start === null || start <= current.timestamp
  }

  private async startAt(time: number, isAlone: boolean): Promise<void> {
    this.stop()
    const track = await this.track
    const frame = isAlone ? await largeKeyFrame(track, time) : null
    if (this.isClosed) return frame?.close()
    if (frame) {
      this.current = frame
      return
    }
    this.run = new AbortController()
    this.running = this.readFrames(track, time, undefined, this.run.signal)
  }

  private stop(): void {
    this.current?.close()
    this.next?.close()
    this.current = null
    this.next = null
    this.run.abort()
    void this.running?.return()
    this.running = null
  }
}

/**
 * The key frame at this time, if there is one and the film is large: decoded alone, it comes sooner,
 * and no decoder stays open with a dozen frames that may never be shown.
 */
async function largeKeyFrame(track: InputVideoTrack, time: number): Promise<VideoSample | null> {
  if ((await pictureLoad(track)) === 1 || partsOf(track)) return null
  const start = await seekPointBefore(track, time + leastTolerance, { metadataOnly: true })
  if (start === null || start < time - tolerance) return null
  return keyFrameAt(track, start)
}

const endOf = ({ timestamp, duration }: VideoSample) => timestamp + duration
