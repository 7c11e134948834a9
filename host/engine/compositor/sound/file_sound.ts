/** Decodes the sound of videos and songs, resampled to the mixer's rate. */

import { type AudioSample, AudioSampleSink, type InputAudioTrack } from 'mediabunny'
import { kernelRadius, resample } from '#host/engine/compositor/sound/resample.ts'
import { SoundWindow } from '#host/engine/compositor/sound/sound_window.ts'
import { type Recorded, type Stereo, sampleRate } from '#host/engine/compositor/sound/stereo.ts'
import { type OpenFilmHandle, openFilmFile } from '#host/engine/media/film_file.ts'
import { isPhoto } from '#host/engine/media/photo_file.ts'

/** Null where the file has no sound. */
export async function openFileSound(path: string): Promise<Recorded | null> {
  if (await isPhoto(path)) return null
  const file = await openFilmFile(path)
  try {
    const track = await file.film.getPrimaryAudioTrack()
    if (track) return new FileSound(file, track, await track.getSampleRate())
  } catch (error) {
    file.release()
    throw error
  }
  file.release()
  return null
}

/**
 * Tolerance for jitter in the timestamps of packets, in frames: within it they are joined without a
 * gap.
 */
const epsilon = 500

class FileSound implements Recorded {
  private readonly decoded = new SoundWindow()
  private decoder: AsyncGenerator<AudioSample, void, unknown> | null = null

  constructor(
    private readonly file: OpenFilmHandle,
    private readonly track: InputAudioTrack,
    private readonly fileRate: number,
  ) {}

  async read(start: number, end: number): Promise<Stereo> {
    const { fileRate } = this
    if (fileRate === sampleRate) return this.decode(start, end)
    const step = fileRate / sampleRate
    const from = Math.floor(start * step) - kernelRadius(step)
    const sound = await this.decode(from, Math.ceil(end * step) + kernelRadius(step))
    return resample(sound, start * step - from, step, end - start)
  }

  async close(): Promise<void> {
    try {
      await this.decoder?.return()
    } finally {
      this.file.release()
    }
  }

  /** In frames of the file's sample rate. */
  private async decode(start: number, end: number): Promise<Stereo> {
    const { decoded, fileRate } = this
    this.decoder ??= new AudioSampleSink(this.track).samples(Math.max(0, start / fileRate))
    while ((decoded.end ?? start) < end) {
      const { value: sample } = await this.decoder.next()
      if (!sample) break
      const told = Math.round(sample.timestamp * fileRate)
      const expected = decoded.end ?? told
      decoded.add(Math.abs(told - expected) < epsilon ? expected : told, downmixed(sample))
      sample.close()
    }
    return decoded.take(start, end)
  }
}

/**
 * Downmixes to stereo. Mono is heard on both sides; of more than two channels the third is the
 * centre, where voices are.
 */
function downmixed(sample: AudioSample): Stereo {
  const { numberOfFrames, numberOfChannels } = sample
  const plane = (planeIndex: number) => {
    const samples = new Float32Array(numberOfFrames)
    sample.copyTo(samples, { planeIndex, format: 'f32-planar' })
    return samples
  }
  const left = plane(0)
  if (numberOfChannels === 1) return [left, left]
  const right = plane(1)
  if (numberOfChannels === 2) return [left, right]
  const middle = plane(2)
  const withMiddle = (side: Float32Array) =>
    side.map((value, index) => value + Math.SQRT1_2 * (middle[index] ?? 0))
  return [withMiddle(left), withMiddle(right)]
}
