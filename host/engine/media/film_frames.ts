/** Decodes the frames of a film in sequence, past damaged packets. */

import { type InputVideoTrack, type VideoSample, VideoSampleSink } from 'mediabunny'
import { squarePixels } from '#host/engine/media/decoded_frame.ts'
import { MediaError } from '#host/engine/media/media_error.ts'
import { partAt, partsOf, timeInFile } from '#host/engine/media/played_parts.ts'
import { seekPointAfter, seekPointBefore } from '#host/engine/media/seek_points.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'

/**
 * Gives the frame that is shown at `from`, and all later ones before `to`. When `signal` aborts, they
 * end at once: `return` would wait for the next frame, which a decoder that hangs never gives.
 */
export type ReadFrames = (
  track: InputVideoTrack,
  from: number,
  to?: number,
  signal?: AbortSignal,
) => AsyncGenerator<VideoSample, void, unknown>

/** Fails at the first damaged packet. */
export const undamagedFrames: ReadFrames = (track, from, to, signal) =>
  partsOf(track)
    ? framesOfParts(track, from, to, signal)
    : endedBy(signal, new VideoSampleSink(track).samples(from, to))

function endedBy(
  signal: AbortSignal | undefined,
  frames: AsyncGenerator<VideoSample, void, unknown>,
) {
  const end = () => void frames.return()
  if (signal?.aborted) end()
  signal?.addEventListener('abort', end, { once: true })
  return frames
}

async function* framesOfParts(
  track: InputVideoTrack,
  from: number,
  to = Number.POSITIVE_INFINITY,
  signal?: AbortSignal,
): AsyncGenerator<VideoSample, void, unknown> {
  const sink = new VideoSampleSink(track)
  const first = partAt(track, from)
  for (const part of partsOf(track) ?? []) {
    const { at, end, ahead } = part
    if (at < first.at) continue
    if (part !== first && at >= to) return
    const start = timeInFile(track, Math.max(at, from))
    for await (const frame of endedBy(signal, sink.samples(start, Math.min(end, to) + ahead))) {
      // The first frame may have begun in what is left out, and the last one may end there.
      const begin = Math.max(at, frame.timestamp - ahead)
      const until = Math.min(end, frame.timestamp + frame.duration - ahead)
      frame.setTimestamp(begin)
      frame.setDuration(Math.max(0, until - begin))
      yield frame
    }
  }
}

/** A film that fails at so many key frames in a row is given up. */
const mostFailures = 6

/**
 * Skips damaged packets up to the next key frame; the frame before the gap is to be shown
 * meanwhile. Fails where there is no frame at all.
 */
export const framesPastDamage: ReadFrames = async function* (track, from, to, signal) {
  const nextStart = startsPastDamage(track, from)
  const withSquarePixels = await squarePixels(track)
  let start = from
  let reached = Number.NEGATIVE_INFINITY
  let failures = 0
  /** The latest frame from before `from`, which is shown there if that place is damaged. */
  let held: VideoSample | null = null
  const release = () => {
    const frame = held
    held = null
    return frame
  }
  try {
    for (let isOver = false; !isOver; ) {
      const before = reached
      try {
        for await (const decoded of undamagedFrames(track, start, to, signal)) {
          if (decoded.timestamp <= reached) {
            decoded.close()
            continue
          }
          const frame = withSquarePixels(decoded)
          reached = frame.timestamp
          const last = release()
          held = frame
          if (start < from && reached <= from) {
            last?.close()
            continue
          }
          if (last) yield last
          release()
          yield frame
        }
        isOver = true
      } catch (error) {
        // Other errors come from reading: the file may have gone.
        if (!(error instanceof DOMException)) throw error
        if (reached > before) {
          // Phones take the decoder away from an app that is not seen: the next one may go on.
          start = reached
          failures = 0
          continue
        }
        failures += 1
        const next = failures < mostFailures ? await nextStart(start, reached) : null
        if (next !== null) start = next
        else if (reached === Number.NEGATIVE_INFINITY) throw error
        else isOver = true
      }
    }
    const last = release()
    if (last) yield last
  } finally {
    release()?.close()
  }
}

/** The frame that is shown at this time. */
export async function frameAt(track: InputVideoTrack, seconds: number): Promise<VideoSample> {
  const frames = framesPastDamage(track, seconds)
  const { value } = await frames.next()
  await frames.return()
  if (!value) throw new MediaError(MediaFailure.UNSUPPORTED, 'the film gives no picture')
  return value
}

/** Finds the place to try next: back until there is a frame to show, and then on. */
function startsPastDamage(track: InputVideoTrack, from: number) {
  const options = { verifyKeyPackets: true }
  let goesBack = true
  return async (start: number, reached: number): Promise<number | null> => {
    goesBack &&= reached === Number.NEGATIVE_INFINITY
    const earlier = goesBack ? await seekPointBefore(track, start - 1e-6, options) : null
    if (earlier !== null) return earlier
    const last = goesBack ? from : Math.max(start, reached)
    goesBack = false
    return seekPointAfter(track, last, options)
  }
}
