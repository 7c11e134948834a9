/** Decodes single key frames, once for all who ask for the same one at a time. */

import { type InputVideoTrack, type VideoSample, VideoSampleSink } from 'mediabunny'
import { squarePixels } from '#host/engine/media/decoded_frame.ts'

interface Decoding {
  readonly seconds: number
  /** Null where it is damaged. */
  readonly frame: Promise<VideoSample | null>
  waiting: number
}

const running = new Map<InputVideoTrack, Decoding>()

/** The key frame that begins at this time in the file; null where it is damaged. The caller closes it. */
export async function keyFrameAt(
  track: InputVideoTrack,
  seconds: number,
): Promise<VideoSample | null> {
  const known = running.get(track)
  const decoding =
    known?.seconds === seconds ? known : { seconds, frame: decode(track, seconds), waiting: 0 }
  running.set(track, decoding)
  decoding.waiting += 1
  const frame = await decoding.frame
  const own = frame?.clone() ?? null
  decoding.waiting -= 1
  if (decoding.waiting === 0) {
    frame?.close()
    if (running.get(track) === decoding) running.delete(track)
  }
  return own
}

async function decode(track: InputVideoTrack, seconds: number): Promise<VideoSample | null> {
  try {
    const frame = await new VideoSampleSink(track).getSample(seconds)
    return frame && (await squarePixels(track))(frame)
  } catch {
    return null
  }
}
