/** Shows a film on a screen: plays it with its sound, or stands where the user has put it. */

import type { Film } from '#host/engine/compositor/film.ts'
import { ScreenDrawer } from '#host/engine/compositor/screen_drawer.ts'
import { SoundPlayer } from '#host/engine/compositor/sound_player.ts'
import type { Screen } from '#host/engine/compositor/worker_screens.ts'
import { PlayStatusType } from '#proto/gen/preview_pb.js'

export interface PreviewReports {
  /** Project seconds: of each picture while it plays, and once after a seek. */
  onTime(seconds: number): void
  onStatus(status: PlayStatusType): void
}

const picturesPerSecond = 30
/** Milliseconds. */
const frameTimeout = 500

export class Preview {
  private readonly drawer: ScreenDrawer
  private film: Film | null = null
  /** Project seconds. */
  private position = 0
  private playing: AbortController | null = null
  private drawing: Promise<void> | null = null
  private isOutdated = false
  private isClosed = false

  /** A preview that `loops` begins again at its end. */
  constructor(
    private readonly screen: Screen,
    private readonly reports: PreviewReports,
    private readonly loops = false,
  ) {
    this.drawer = new ScreenDrawer(screen.canvas, () => {
      if (!this.playing) this.goOn()
    })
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

  /** Otherwise its pictures would be distorted. */
  isInShapeOf({ size }: Film): boolean {
    const { width, height } = this.screen.canvas
    return width > height === size.width > size.height
  }

  /** Where it stands and whether it plays stays as it is. */
  show(film: Film): void {
    this.film = film
    this.goOn()
  }

  /** Fulfils when the page has the film's picture of that time. */
  async begin(film: Film, seconds: number): Promise<void> {
    this.film = film
    await this.seek(seconds)
    // The browser takes it there right after the callbacks of the next frame; a page that nobody
    // looks at has none.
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

  /** Fulfils when the picture of the time that was told last is seen again: the next may be there. */
  async pause(): Promise<void> {
    if (!this.playing) return
    this.stop()
    this.reports.onStatus(PlayStatusType.Pause)
    await this.seek(this.position)
  }

  /** Of many seeks one after the other, only the newest is drawn. */
  async seek(seconds: number): Promise<void> {
    this.position = Math.min(Math.max(0, seconds), this.film?.length ?? seconds)
    this.goOn()
    if (this.playing) return
    const wanted = this.position
    await this.drawing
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
      const show = await this.drawer.ready(this.film, this.position)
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
      // The next picture is made ready before its time; those that are long due are left out.
      const next = pictureAt(played) + 1
      const due = pictureAt(sound.played)
      played = Math.min(end, (due > next ? due + 1 : next) / picturesPerSecond)
      ready = this.drawer.ready(film, played < end ? clock.projectAt(played) : length)
    }
    this.stop()
    if (this.loops) {
      this.position = 0
      this.start()
    } else this.reports.onStatus(PlayStatusType.End)
  }
}

/** The number of the picture that is shown then; times are never quite exact. */
const pictureAt = (played: number) => Math.floor(played * picturesPerSecond + 1e-3)
