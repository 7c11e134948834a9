/** The pictures of one film, for somebody who mostly asks for the next one. */

import { type VideoSample, VideoSampleSink } from 'mediabunny'
import { pictureTrack, readFilm } from '#host/engine/media/film_file.ts'

/** So many seconds ahead it is quicker to go on decoding than to begin at another key frame. */
const shortWay = 0.5
/** Seconds by which a picture may begin later than asked: times are never quite exact. */
const tolerance = 0.001

export class FilmPictures {
  private readonly sink: Promise<VideoSampleSink>
  private endReading = () => {}
  private running: AsyncGenerator<VideoSample, void> | null = null
  private current: VideoSample | null = null
  private next: VideoSample | null = null

  /** The film stays open until `close`. What cannot be read fails with the first picture. */
  constructor(path: string) {
    this.sink = new Promise((resolve, reject) => {
      const isClosed = new Promise<void>((end) => {
        this.endReading = end
      })
      readFilm(path, async (film) => {
        resolve(new VideoSampleSink(await pictureTrack(film)))
        await isClosed
      }).catch(reject)
    })
    this.sink.catch(() => {}) // told with the first picture
  }

  /**
   * The picture that is seen at this time, open until the next call; the first and the last one
   * stand for all times before and after. Only one call at a time.
   */
  async at(seconds: number): Promise<VideoSample> {
    const time = seconds + tolerance
    if (!this.isOnTheWay(time)) await this.startAt(time)
    for (;;) {
      const { current } = this
      if (current && endOf(current) > time) return current
      const next = this.next ?? (await this.running?.next())?.value ?? null
      this.next = next
      if (!current && !next) throw new Error('the film cannot be decoded there')
      if (current && (!next || next.timestamp > time)) return current
      current?.close()
      this.current = next
      this.next = null
    }
  }

  close(): void {
    this.stop()
    this.endReading()
  }

  private isOnTheWay(time: number): boolean {
    const from = this.current?.timestamp
    return from !== undefined && time >= from && time < from + shortWay
  }

  private async startAt(time: number): Promise<void> {
    this.stop()
    this.running = (await this.sink).samples(time)
  }

  private stop(): void {
    this.current?.close()
    this.next?.close()
    this.current = null
    this.next = null
    void this.running?.return()
    this.running = null
  }
}

const endOf = ({ timestamp, duration }: VideoSample) => timestamp + duration
