/** Writes the proxy of a clip; see `proxies.ts`. */

import { EncodedPacketSink } from 'mediabunny'
import { coversBox } from '#host/engine/compositor/scene_at.ts'
import { frameCropper } from '#host/engine/film_writer/crop_frame.ts'
import { encoderSettings } from '#host/engine/film_writer/h264_encoder.ts'
import { writeFilm } from '#host/engine/film_writer/write_film.ts'
import { readFilm, videoTrack } from '#host/engine/media/film_file.ts'
import { framesPastDamage, undamagedFrames } from '#host/engine/media/film_frames.ts'
import { FrameDecoder } from '#host/engine/media/frame_decoder.ts'
import { pictureLoad } from '#host/engine/media/picture_load.ts'
import { readAhead } from '#host/engine/media/read_ahead.ts'
import { evenSize, storedSize } from '#host/engine/media/slot_geometry.ts'
import type { Size } from '#proto/size.ts'

/** The longest GOP, in seconds, that needs no proxy: seeks in it are quick enough. */
const longestGop = 0.7
/** Pixels on the longer side: previews have no more. */
const largest = 1280
/** Frames of the usual size that are decoded ahead while others wait for the encoders. */
const mostAhead = 8

export async function hasRareKeyFrames(path: string): Promise<boolean> {
  return readFilm(path, async (film) => {
    const track = await videoTrack(film)
    const packets = new EncodedPacketSink(track)
    const options = { metadataOnly: true }
    let key = await packets.getFirstKeyPacket(options)
    while (key) {
      const next = await packets.getNextKeyPacket(key, options)
      const end = next?.timestamp ?? (await track.computeDurationOrNull()) ?? 0 // in the file
      if (end - key.timestamp > longestGop) return true
      key = next
    }
    return false
  })
}

/** False where a power cut has damaged the proxy: what was written last is lost first. */
export async function isWhole(proxy: string): Promise<boolean> {
  const frames = new FrameDecoder(proxy, undamagedFrames)
  try {
    await frames.at(Number.MAX_SAFE_INTEGER)
    return true
  } catch {
    return false
  } finally {
    frames.close()
  }
}

interface Circumstances {
  /** Whether a file of so many bytes may be written. */
  hasRoom(bytes: number): Promise<boolean>
  /** Awaited before the film is decoded. `isLarge`: whether that takes much memory. */
  mayBegin(isLarge: boolean): Promise<void>
  /** Awaited before each frame, so that the work can be paused. False where it has to begin again. */
  mayGoOn(): Promise<boolean>
}

/** Keeps the timestamps of the frames. False where there is no room for the file. */
export function writeProxy(
  clip: string,
  proxy: string,
  signal: AbortSignal,
  { hasRoom, mayBegin, mayGoOn }: Circumstances,
): Promise<boolean> {
  return readFilm(clip, async (film) => {
    const track = await videoTrack(film)
    const length = await track.computeDuration()
    // Like transcoded films, it keeps the camera's orientation and its rotation tag.
    const rotation = (await track.getFlip()) ? 0 : await track.getRotation()
    const whole = { width: await track.getDisplayWidth(), height: await track.getDisplayHeight() }
    const size = proxySize(storedSize(whole, rotation))
    const bytes = ((encoderSettings(size).bitrate ?? 0) / 8) * length
    if (!(await hasRoom(bytes))) return false

    const crop = frameCropper(size, coversBox)
    await writeFilm(proxy, signal, {
      ...size,
      rotation,
      length,
      sound: null,
      async addFrames(encoder) {
        const load = await pictureLoad(track)
        /** Adds the frames from this time on; tells where it was interrupted, or null at the end. */
        async function addFrom(start: number): Promise<number | null> {
          const pictures = framesPastDamage(track, start)
          const ahead = Math.ceil(mostAhead / load)
          for await (const picture of readAhead(pictures, ahead, (left) => left.close())) {
            using shown = picture
            const time = shown.timestamp
            if (!(await mayGoOn())) return time
            signal.throwIfAborted()
            if (rotation) shown.setRotation(0)
            shown.setTimestamp(Math.max(0, time))
            await encoder.add(crop(shown))
          }
          return null
        }
        for (let next: number | null = 0; next !== null; ) {
          await mayBegin(load > 1)
          signal.throwIfAborted()
          next = await addFrom(next)
        }
      },
    })
    return true
  })
}

function proxySize({ width, height }: Size): Size {
  const scale = Math.min(1, largest / Math.max(width, height))
  return evenSize({ width: Math.round(width * scale), height: Math.round(height * scale) })
}
