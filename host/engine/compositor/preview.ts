/** A preview: plays a film with its sound, or shows the frame to which the user has sought. */

import { type Film, frameRate } from '#host/engine/compositor/film.ts'
import { ScreenDrawer } from '#host/engine/compositor/screen_drawer.ts'
import { SoundPlayer } from '#host/engine/compositor/sound_player.ts'
import type { Screen } from '#host/engine/compositor/worker_screens.ts'
import { PlayStatusType } from '#proto/gen/preview_pb.js'

export interface PreviewReports {
  /** Project seconds: of each frame while it plays, and once after a seek. */
  onTime(seconds: number): void
  onStatus(status: PlayStatusType): void
}

/** Milliseconds. */
const frameTimeout = 500
/** Milliseconds between two seeks of one gesture, at most. */
const seekPause = 500

export class Preview {
  private readonly drawer: ScreenDrawer
  private film: Film | null = null
  /** Project seconds. */
  private position = 0
  private playing: AbortController | null = null
  private drawing: Promise<void> | null = null
  private isOutdated = false
  /** When the last seek was done, on the clock of `performance`. */
  private soughtAt = Number.NEGATIVE_INFINITY
  private isClosed = false

  /** A preview that `loops` begins again at its end. */
  constructor(
    private readonly screen: Screen,
    private readonly reports: PreviewReports,
    private readonly loops = false,
  ) {
    this.drawer = new ScreenDrawer(screen.canvas, () => this.drawAgain())
  }

  get textureId(): number {
    return this.screen.textureId
  }

  /** Project seconds. */
  get time(): number {
    return this.position
  }

  get isPlaying(): boolean {
    return this.playing !== null
  }

  /** Whether the preview is playing or seeking, or was a moment ago. */
  get isInUse(): boolean {
    const isSeeking = this.drawing !== null || performance.now() - this.soughtAt < seekPause
    return this.isPlaying || isSeeking
  }

  /** Whether the film fits the canvas; a film of the other orientation would be distorted. */
  isInShapeOf({ size }: Film): boolean {
    const { width, height } = this.screen.canvas
    return width > height === size.width > size.height
  }

  /** Keeps position and play state. */
  show(film: Film): void {
    this.film = film
    this.goOn()
  }

  /** Replaces a picture that may be wrong. During playback the next one does so anyway. */
  drawAgain(): void {
    if (!this.playing) this.goOn()
  }

  /** Resolves when the page has presented the film's frame of that time. */
  async begin(film: Film, seconds: number): Promise<void> {
    this.film = film
    await this.seek(seconds)
    // The canvas is presented right after the callbacks of the next animation frame; a hidden page
    // has none.
    await new Promise((resolve) => {
      requestAnimationFrame(() => setTimeout(resolve))
      setTimeout(resolve, frameTimeout)
    })
  }

  /** After the end it begins again. */
  play(): void {
    if (this.playing || !this.film) return
    if (this.position >= this.film.length) this.position = 0
    this.reports.onStatus(PlayStatusType.Play)
    this.start()
  }

  /**
   * Resolves when the frame that was reported last is shown again: the next may have been drawn.
   */
  async pause(): Promise<void> {
    if (!this.playing) return
    this.stop()
    this.reports.onStatus(PlayStatusType.Pause)
    await this.seek(this.position)
  }

  /** Seeks are coalesced: of several in a row, only the latest is drawn. */
  async seek(seconds: number): Promise<void> {
    this.position = Math.min(Math.max(0, seconds), this.film?.length ?? seconds)
    this.goOn()
    if (this.playing) return
    const wanted = this.position
    await this.drawing
    this.soughtAt = performance.now()
    const isNewest = wanted === this.position && !this.playing
    if (isNewest && !this.isClosed) this.reports.onTime(wanted)
  }

  /** Nothing is reported any more. */
  close(): void {
    this.isClosed = true
    this.stop()
    this.drawer.close()
    this.screen.close()
  }

  private goOn(): void {
    if (this.playing) {
      this.stop()
      this.start()
    } else {
      this.isOutdated = true
      this.drawing ??= this.drawNewest().finally(() => {
        this.drawing = null
      })
    }
  }

  private async drawNewest(): Promise<void> {
    while (this.isOutdated && this.film && !this.isClosed) {
      this.isOutdated = false
      const show = await this.drawer.ready(this.film, this.position, true)
      if (!this.playing) await show()
    }
  }

  private start(): void {
    const { film } = this
    if (!film) return
    const run = new AbortController()
    this.playing = run
    this.playFrom(film, run.signal).catch((error) => {
      console.error(error)
      if (run.signal.aborted) return
      this.stop()
      this.reports.onStatus(PlayStatusType.Error)
    })
  }

  private stop(): void {
    this.playing?.abort()
    this.playing = null
  }

  private async playFrom(film: Film, signal: AbortSignal): Promise<void> {
    const { clock, length } = film
    const end = clock.playedAt(length)
    let played = clock.playedAt(this.position)
    let ready = this.drawer.ready(film, this.position)
    const sound = new SoundPlayer(film, this.screen.speaker, played, ready)
    signal.addEventListener('abort', () => sound.stop())
    for (;;) {
      const show = await ready
      await sound.reaches(played)
      if (signal.aborted) return
      this.position = played < end ? clock.projectAt(played) : length
      await show()
      if (signal.aborted) return
      this.reports.onTime(this.position)
      if (played >= end) break
      // The next frame is prepared ahead of its time; late ones are dropped.
      const next = pictureAt(played) + 1
      const due = pictureAt(sound.played)
      played = Math.min(end, (due > next ? due + 1 : next) / frameRate)
      ready = this.drawer.ready(film, played < end ? clock.projectAt(played) : length)
    }
    this.stop()
    if (this.loops) {
      this.position = 0
      this.start()
    } else this.reports.onStatus(PlayStatusType.End)
  }
}

/** The number of the frame at this playback time, with an epsilon for rounding errors. */
const pictureAt = (played: number) => Math.floor(played * frameRate + 1e-3)
