/** Plays a video: its sound in the page, its frames on a texture that the app shows. */

import { type BufferingReports, reportBuffering } from '#host/engine/players/buffering.ts'
import { syncLiveClips } from '#host/engine/players/live_sync.ts'
import { milliseconds } from '#host/engine/players/milliseconds.ts'
import { playableAddress } from '#host/engine/players/playable_address.ts'
import { giveBackVideo, takeVideo } from '#host/engine/players/video_elements.ts'
import { type Beginning, VideoFrames } from '#host/engine/players/video_frames.ts'

export interface FilmInfo {
  /** In milliseconds; 0 for a live stream. */
  readonly duration: number
  readonly width: number
  readonly height: number
}

export interface PlayerReports extends BufferingReports {
  onPrepared(film: FilmInfo): void
  onResized?(width: number, height: number): void
  /** The first frame after a start or seek is visible. */
  onPicture?(after: Beginning): void
  onCompleted(): void
  onFailed(code: number, message: string): void
}

/** Milliseconds from the first frame to the size of the film. WebKit took up to 500. */
const kLateSize = 1000

export class MediaPlayer {
  /** An element outside the document. Volume, speed and looping are set here. */
  readonly video = takeVideo()
  private readonly ending = new AbortController()
  private readonly picture: VideoFrames
  private url = ''
  private hasFailed = false
  /**
   * In seconds, null until it is known: some recorders do not begin with 0, but count on from an
   * earlier film. The app never hears of it.
   */
  private clockStart: number | null = null
  private isPrepared = false
  private sizeTimer = 0

  constructor(private readonly reports: PlayerReports) {
    const { video } = this
    const { signal } = this.ending
    // Without CORS headers of the video's server, its frames taint the canvas and cannot be read.
    video.crossOrigin = 'anonymous'
    // Without preload: before it is played, a video must not hold one of the browser's few
    // connections per server.
    video.preload = 'metadata'

    const on = (event: string, react: () => void) => {
      video.addEventListener(event, react, { signal })
    }
    on('loadedmetadata', () => {
      // WebKit, which alone lists the tracks of a video, may tell the size after the first frame.
      if (video.videoWidth === 0 && !('videoTracks' in video)) this.failWithoutPicture()
      else if (!video.paused || video.readyState >= video.HAVE_CURRENT_DATA) this.prepare()
    })
    // On a busy machine the start of the clock is only known with the first frame.
    on('loadeddata', () => {
      this.prepare()
      if (this.isPrepared) return
      this.sizeTimer = window.setTimeout(() => {
        if (!this.isPrepared && !this.hasFailed) this.failWithoutPicture()
      }, kLateSize)
    })
    on('resize', () => {
      reports.onResized?.(video.videoWidth, video.videoHeight)
      if (video.readyState >= video.HAVE_CURRENT_DATA) this.prepare()
    })
    on('ended', () => reports.onCompleted())
    on('error', () => {
      if (video.error) this.fail(video.error.code, video.error.message)
    })
    reportBuffering(video, reports, signal, (seconds) => this.timeAt(seconds))
    syncLiveClips(video, signal)
    this.picture = new VideoFrames(video, (after) => reports.onPicture?.(after), signal)
  }

  get textureId(): number {
    return this.picture.texture.id
  }

  /** In milliseconds. */
  get position(): number {
    return this.clockStart === null ? 0 : this.timeAt(this.video.currentTime)
  }

  load(url: string): void {
    window.clearTimeout(this.sizeTimer)
    this.url = url
    this.hasFailed = false
    this.clockStart = null
    this.isPrepared = false
    this.picture.expect('start')
    this.video.src = playableAddress(url)
  }

  /** Reloads a video that failed, to resume at its position; false where nothing failed. */
  retry(): boolean {
    if (!this.hasFailed) return false
    const { clockStart } = this
    const { currentTime } = this.video
    this.load(this.url)
    this.clockStart = clockStart
    this.video.currentTime = currentTime
    return true
  }

  /** After the end it plays from the start again. */
  play(): void {
    const { video } = this
    const { signal } = this.ending
    video.play().catch((error) => {
      // All other failures are events of the element.
      if (error.name !== 'NotAllowedError' || video.muted || signal.aborted) return
      // Autoplay policy: a page is silent until its user has touched it.
      video.muted = true
      const unmute = () => {
        video.muted = false
      }
      window.addEventListener('pointerup', unmute, { capture: true, once: true, signal })
      this.play()
    })
  }

  seek(position: number): void {
    // A film that stands at its start need not be loaded from there once more.
    if (position === 0 && this.position === 0 && !this.video.seeking) {
      this.picture.expectHere()
      return
    }
    this.picture.expect('seek')
    // The timestamp of a frame is rounded down to milliseconds, so the seek aims at the end of that
    // millisecond.
    this.clockStart ??= 0
    this.video.currentTime = this.clockStart + (position + 0.99) / 1000
  }

  /** The current frame, encoded; null where the video ends before there is one. */
  async still(): Promise<Uint8Array | null> {
    return this.hasFailed ? null : this.picture.still()
  }

  dispose(): void {
    window.clearTimeout(this.sizeTimer)
    this.ending.abort()
    giveBackVideo(this.video)
  }

  private prepare(): void {
    const { duration, paused, currentTime, videoWidth: width, videoHeight: height } = this.video
    if (this.isPrepared || this.hasFailed || width === 0) return
    this.isPrepared = true
    const hasEnd = Number.isFinite(duration)
    // A video that plays already is no longer at its start.
    this.clockStart ??= hasEnd && paused ? currentTime : 0
    this.reports.onPrepared({ duration: hasEnd ? this.timeAt(duration) : 0, width, height })
  }

  /** The time of the film, in milliseconds, for one of the element, in seconds. */
  private timeAt(seconds: number): number {
    return milliseconds(Math.max(0, seconds - (this.clockStart ?? 0)))
  }

  private failWithoutPicture(): void {
    this.fail(MediaError.MEDIA_ERR_SRC_NOT_SUPPORTED, 'it has no picture that can be decoded')
  }

  private fail(code: number, reason: string): void {
    this.hasFailed = true
    this.picture.refuseStills()
    this.reports.onFailed(code, `${this.url} cannot be played: ${reason}`)
  }
}
