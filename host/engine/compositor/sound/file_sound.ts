/** Reads the sound of a file from any place on, at the rate at which it was recorded. */

import { type AudioSample, AudioSampleSink, type InputAudioTrack } from 'mediabunny'
import { type Stereo, silence } from '#host/engine/compositor/sound/stereo.ts'
import { type LentFilm, lendFilm } from '#host/engine/media/film_file.ts'

interface Piece {
  readonly start: number
  readonly end: number
  readonly sound: Stereo
}

/** Frames by which files tell the time of a piece too early or too late. */
const inexact = 500

export class FileSound {
  private pieces: Piece[] = []
  private decoder: AsyncGenerator<AudioSample, void, unknown> | null = null
  private hasEnded = false
  private lastStart = 0

  private constructor(
    private readonly file: LentFilm,
    private readonly track: InputAudioTrack,
    readonly sampleRate: number,
  ) {}

  /** Null where the file has no sound. */
  static async open(path: string): Promise<FileSound | null> {
    const file = await lendFilm(path)
    try {
      const track = await file.film.getPrimaryAudioTrack()
      if (track) return new FileSound(file, track, await track.getSampleRate())
    } catch (error) {
      file.giveBack()
      throw error
    }
    file.giveBack()
    return null
  }

  /**
   * Frames from `start` up to `end`; before its beginning and after its end the file is silent.
   * Each reading begins at or after the beginning of the last one: going back decodes anew.
   */
  async read(start: number, end: number): Promise<Stereo> {
    if (!this.decoder || start < this.lastStart) await this.begin(start)
    this.lastStart = start
    while (!this.hasEnded && (this.pieces.at(-1)?.end ?? start) < end) await this.decode()
    this.pieces = this.pieces.filter((piece) => piece.end > start || piece === this.pieces.at(-1))

    const heard = silence(end - start)
    for (const piece of this.pieces) {
      const from = Math.max(start, piece.start)
      const to = Math.min(end, piece.end)
      if (from >= to) continue
      for (const [side, samples] of piece.sound.entries()) {
        heard[side]?.set(samples.subarray(from - piece.start, to - piece.start), from - start)
      }
    }
    return heard
  }

  async close(): Promise<void> {
    try {
      await this.decoder?.return()
    } finally {
      this.file.giveBack()
    }
  }

  private async begin(frame: number): Promise<void> {
    await this.decoder?.return()
    this.pieces = []
    this.hasEnded = false
    const seconds = Math.max(0, frame / this.sampleRate)
    this.decoder = new AudioSampleSink(this.track).samples(seconds)
  }

  private async decode(): Promise<void> {
    const next = await this.decoder?.next()
    if (!next || next.done) {
      this.hasEnded = true
      return
    }
    const sample = next.value
    const told = Math.round(sample.timestamp * this.sampleRate)
    const expected = this.pieces.at(-1)?.end ?? told
    const start = Math.abs(told - expected) < inexact ? expected : told
    this.pieces.push({ start, end: start + sample.numberOfFrames, sound: inStereo(sample) })
    sample.close()
  }
}

/** One channel is heard on both sides. Of more than two the third is the middle, where voices are. */
function inStereo(sample: AudioSample): Stereo {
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
