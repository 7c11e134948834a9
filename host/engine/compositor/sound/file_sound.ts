/** Decodes the sound of videos and songs, resampled to the mixer's rate. */

import type { AudioSample, InputAudioTrack } from 'mediabunny'
import { kernelRadius, resample } from '#host/engine/compositor/sound/resample.ts'
import { SoundWindow } from '#host/engine/compositor/sound/sound_window.ts'
import { type Recorded, type Stereo, sampleRate } from '#host/engine/compositor/sound/stereo.ts'
import { downmixed } from '#host/engine/media/downmix.ts'
import { type OpenFilmHandle, openFilmFile } from '#host/engine/media/film_file.ts'
import { decodedRate, soundTrack } from '#host/engine/media/film_sound.ts'
import { isPhoto } from '#host/engine/media/photo_file.ts'
import { soundSamples } from '#host/engine/media/sound_samples.ts'

/**
 * Null where the file has no sound, or none that can be decoded here. When `signal` aborts, pending
 * reads get silence.
 */
export async function openFileSound(path: string, signal?: AbortSignal): Promise<Recorded | null> {
  if (await isPhoto(path)) return null
  const file = await openFilmFile(path)
  try {
    const track = await soundTrack(file.film)
    // From here the FileSound owns the handle and releases it in `close`; a failure, or a file
    // without a sound track, releases it in this function.
    if (track) return new FileSound(file, track, await decodedRate(track), signal)
  } catch (error) {
    file.release()
    throw error
  }
  file.release()
  return null
}

/**
 * Decodes lazily and only forward: samples collect in `decoded`, and each read drops the pieces
 * that end before its start, so an earlier place can't be read again.
 */
class FileSound implements Recorded {
  private readonly decoded = new SoundWindow()
  private samples: AsyncGenerator<AudioSample, void> | null = null

  constructor(
    private readonly file: OpenFilmHandle,
    private readonly track: InputAudioTrack,
    private readonly fileRate: number,
    private readonly signal?: AbortSignal,
  ) {}

  async read(start: number, end: number): Promise<Stereo> {
    const { fileRate } = this
    if (fileRate === sampleRate) return this.decode(start, end)
    const step = fileRate / sampleRate
    // The margin gives the filter its neighbours on both sides. At 44,100 Hz, `step` is 0.91875
    // and the radius 13: frames 100 to 200 need 78 to 197 of the file, and resampling begins at
    // 13.875 in that piece.
    const from = Math.floor(start * step) - kernelRadius(step)
    const sound = await this.decode(from, Math.ceil(end * step) + kernelRadius(step))
    return resample(sound, start * step - from, step, end - start)
  }

  async close(): Promise<void> {
    try {
      await this.samples?.return()
    } finally {
      this.file.release()
    }
  }

  /** In frames of the file's sample rate. */
  private async decode(start: number, end: number): Promise<Stereo> {
    const { decoded, fileRate, signal } = this
    // Only the first read sets where decoding begins. Its start can be negative because of the
    // filter's margin, hence the clamp.
    this.samples ??= soundSamples(this.track, Math.max(0, start / fileRate), undefined, signal)
    // An empty window has no end, so `start` stands in for it. If the samples run out first,
    // `take` leaves the rest silent.
    while ((decoded.end ?? start) < end) {
      const { value: sample } = await this.samples.next()
      if (!sample) break
      decoded.add(Math.round(sample.timestamp * fileRate), downmixed(sample))
      sample.close()
    }
    return decoded.take(start, end)
  }
}
