/** Streams a film's sound to a speaker, buffered a little ahead, and gives the playback clock. */

import type { Film } from '#host/engine/compositor/film.ts'
import { Mixer, sampleRate } from '#host/engine/compositor/mixer.ts'
import { timeNow } from '#host/engine/compositor/screen.ts'
import type { Speaker } from '#host/engine/compositor/worker_screens.ts'

/** The size of the buffer in seconds: the page may be busy for so long. */
const ahead = 0.5
/** Frames that are mixed at a time: a tenth of a second. */
const pieceFrames = sampleRate / 10

let lastRun = 0

export class SoundPlayer {
  private readonly run = ++lastRun
  private readonly mixer: Mixer
  private heard = { played: 0, at: Number.POSITIVE_INFINITY }
  private latest = 0
  private isOver = false

  /**
   * `start`: the playback time at which it begins. `picture`: the first sound waits for the first
   * frame.
   */
  constructor(
    private readonly film: Film,
    private readonly speaker: Speaker,
    private readonly start: number,
    private readonly picture: Promise<unknown>,
  ) {
    this.mixer = new Mixer(film)
    speaker.onHeard = ({ run, ...heard }) => {
      if (run === this.run) this.heard = heard
    }
    speaker.send({ kind: 'begin', run: this.run })
    this.send().catch((error) => console.error(error))
  }

  /**
   * The playback clock, driven by the sound. It stands still until the first sound is heard and in
   * an underrun, and is monotonic.
   */
  get played(): number {
    const { played, at } = this.heard
    this.latest = Math.max(this.latest, played + (timeNow() - at) / 1000)
    return this.start + this.latest
  }

  /** Waits until this playback time, or until it is stopped. */
  async reaches(played: number): Promise<void> {
    while (this.played < played && !this.isOver) await pause(played - this.played)
  }

  stop(): void {
    if (this.isOver) return
    this.isOver = true
    this.speaker.send({ kind: 'end' })
  }

  private async send(): Promise<void> {
    const { clock, length } = this.film
    const end = clock.playedAt(length) * sampleRate
    try {
      let next = Math.round(this.start * sampleRate)
      for (; next < end && !this.isOver; next += pieceFrames) {
        const channels = await this.mixer.mix(next, pieceFrames)
        await this.picture
        if (this.isOver) return
        this.speaker.send({ kind: 'piece', channels })
        while (next / sampleRate - this.played > ahead && !this.isOver) await pause(0.05)
      }
    } finally {
      this.mixer.close()
    }
  }
}

const pause = (seconds: number) => new Promise((resolve) => setTimeout(resolve, seconds * 1000))
