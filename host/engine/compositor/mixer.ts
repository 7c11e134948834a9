/** Mixes the sound of a film: its clips, songs, sound effects and recordings. */

import type { Film } from '#host/engine/compositor/film.ts'
import {
  gainAt,
  isSteady,
  type ProjectSound,
  projectSounds,
} from '#host/engine/compositor/sound/project_sounds.ts'
import { openSoundSource, type SoundSource } from '#host/engine/compositor/sound/sound_source.ts'
import { type Stereo, silence } from '#host/engine/compositor/sound/stereo.ts'
import { SerialQueue } from '#platform/serial_queue.ts'

export { type Stereo, sampleRate } from '#host/engine/compositor/sound/stereo.ts'

/** Frames that are mixed at a time: 40 ms. */
const block = 1920

/** Counts in frames since the film began to play. */
export class Mixer {
  private sounds: readonly ProjectSound[]
  /** Only sounds that are audible now are open, whatever the length of the project. */
  private readonly heard = new Map<ProjectSound, Promise<SoundSource | null>>()
  /** The buffer of what is mixed and not yet read; ends at the frame `next`. */
  private rest = silence(0)
  private next = 0
  private readonly work = new SerialQueue()
  private readonly run = new AbortController()

  constructor({ project, clock }: Pick<Film, 'project' | 'clock'>) {
    this.sounds = projectSounds(project, clock)
  }

  /**
   * `frames` frames from the frame `start` on. Anything out of sequence is a seek, which costs more.
   * Files that are missing or broken are silent.
   */
  mix(start: number, frames: number): Promise<Stereo> {
    return this.work.run(() => this.mixNow(start, frames))
  }

  /** Closes all files, for good: pending calls get silence. */
  close(): void {
    this.run.abort() // a decoder that hangs would hold the work up
    void this.work.run(() => {
      this.sounds = []
      this.forget(() => true)
    })
  }

  private async mixNow(start: number, frames: number): Promise<Stereo> {
    if (start !== this.next - this.rest[0].length) {
      this.forget(() => true)
      this.rest = silence(0)
      this.next = start
    }
    const piece = silence(frames)
    for (let filled = 0; filled < frames; ) {
      if (this.rest[0].length === 0) this.rest = await this.mixBlock()
      const count = Math.min(frames - filled, this.rest[0].length)
      for (const [side, samples] of this.rest.entries()) {
        piece[side]?.set(samples.subarray(0, count), filled)
      }
      this.rest = [this.rest[0].subarray(count), this.rest[1].subarray(count)]
      filled += count
    }
    return piece
  }

  private async mixBlock(): Promise<Stereo> {
    const first = this.next
    this.next += block
    this.forget(({ end }) => end <= first)
    const now = this.sounds.filter(({ start, end }) => start < this.next && end > first)
    const pieces = await Promise.all(now.map((sound) => this.read(sound, first)))
    const mixed = silence(block)
    for (const [index, sound] of now.entries()) {
      const piece = pieces[index]
      if (piece) add(mixed, piece, sound, first)
    }
    return [mixed[0].map(softLimit), mixed[1].map(softLimit)]
  }

  private async read(sound: ProjectSound, frame: number): Promise<Stereo | null> {
    const sounding = this.heard.get(sound) ?? openSoundSource(sound, this.run.signal)
    this.heard.set(sound, sounding)
    try {
      return (await (await sounding)?.read(frame, block)) ?? null
    } catch (error) {
      console.warn(`${sound.path} cannot be heard:`, error)
      closeLater(sounding)
      this.heard.set(sound, Promise.resolve(null))
      return null
    }
  }

  private forget(isOver: (sound: ProjectSound) => boolean): void {
    for (const [sound, sounding] of this.heard) {
      if (!isOver(sound)) continue
      this.heard.delete(sound)
      closeLater(sounding)
    }
  }
}

function closeLater(sounding: Promise<SoundSource | null>): void {
  sounding.then((open) => open?.close()).catch(() => {}) // the failure was reported when reading
}

function add([left, right]: Stereo, piece: Stereo, sound: ProjectSound, first: number): void {
  const [addedLeft, addedRight] = piece
  const steadyGain = isSteady(sound, first, first + block) ? gainAt(sound, first) : null
  for (let index = 0; index < block; index++) {
    const strength = steadyGain ?? gainAt(sound, first + index)
    left[index] = (left[index] as number) + (addedLeft[index] as number) * strength
    right[index] = (right[index] as number) + (addedRight[index] as number) * strength
  }
}

const limiterThreshold = 0.9

/** A soft limiter: peaks above the threshold are compressed instead of clipped. */
function softLimit(value: number): number {
  const over = Math.abs(value) - limiterThreshold
  if (over <= 0) return value
  const room = 1 - limiterThreshold
  return Math.sign(value) * (limiterThreshold + room * Math.tanh(over / room))
}
