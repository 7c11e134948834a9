/** Muxes a video into an MP4 file: H.264 with AAC or Opus. */

import {
  type AudioSampleSource,
  EncodedVideoPacketSource,
  Mp4OutputFormat,
  Output,
  type Rotation,
} from 'mediabunny'
import { type H264Encoder, h264Encoder } from '#host/engine/film_writer/h264_encoder.ts'
import { newSoundTrack, type SoundCodec } from '#host/engine/film_writer/sound_track.ts'
import { newFile } from '#host/engine/media/new_file.ts'
import type { Size } from '#proto/size.ts'

interface Film extends Size {
  /** The rotation tag: degrees by which players turn the frames clockwise. */
  readonly rotation: Rotation
  /** Seconds. */
  readonly length: number
  /** The cover art, a PNG that stands for the film in lists. */
  readonly cover?: Uint8Array | undefined
  addFrames(encoder: H264Encoder): Promise<void>
  /** Null for a silent film. */
  readonly sound: {
    readonly codec: SoundCodec
    readonly channels: number
    add(track: AudioSampleSource): Promise<void>
  } | null
}

/** If anything goes wrong or `signal` aborts, nothing of the film stays behind. */
export async function writeFilm(path: string, signal: AbortSignal, film: Film): Promise<void> {
  const file = newFile(path)
  const output = new Output({ format: new Mp4OutputFormat(), target: file.target })
  const pictures = new EncodedVideoPacketSource('avc')
  output.addVideoTrack(pictures, { rotation: film.rotation })
  const sound = film.sound && (await newSoundTrack(film.sound.codec, film.sound.channels))
  if (sound) output.addAudioTrack(sound)
  if (film.cover) {
    const image = { data: film.cover, mimeType: 'image/png', kind: 'coverFront' } as const
    output.setMetadataTags({ images: [image] })
  }
  try {
    await output.start()
    signal.throwIfAborted()
    const encoder = h264Encoder(pictures, film)
    try {
      const aborted = new Promise<never>((_, reject) => {
        signal.addEventListener('abort', () => reject(signal.reason), { once: true })
      })
      const added = Promise.all([
        film.addFrames(encoder).then(() => encoder.finish(film.length)),
        sound && film.sound?.add(sound).then(() => sound.close()),
      ])
      // A decoder or an encoder that hangs must not hold the film up that nobody wants any more.
      await Promise.race([added, aborted])
    } finally {
      encoder.close()
    }
    await output.finalize()
    signal.throwIfAborted()
    await file.finish()
  } catch (error) {
    await output.cancel().catch(() => {}) // what cannot be written cannot be closed either
    await file.discard()
    throw error
  }
}
