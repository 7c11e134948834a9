/** Buffering of a player: which ranges are loaded, and when playback stalls. */

export interface BufferingReports {
  onBuffering(isWaiting: boolean): void
  /** The loaded ranges, in milliseconds. */
  onBuffered(ranges: [start: number, end: number][]): void
}

/** Shorter stalls, as where a loop begins again, would only make the app's spinner flicker. */
const noticedWait = 200

export function reportBuffering(
  video: HTMLVideoElement,
  reports: BufferingReports,
  signal: AbortSignal,
  milliseconds: (seconds: number) => number,
): void {
  const on = (events: readonly string[], react: () => void) => {
    for (const event of events) video.addEventListener(event, react, { signal })
  }

  let timer = 0
  let isTold = false
  on(['waiting', 'seeking'], () => {
    timer ||= window.setTimeout(() => {
      isTold = true
      reports.onBuffering(true)
    }, noticedWait)
  })
  on(['canplay', 'seeked', 'error'], () => {
    window.clearTimeout(timer)
    timer = 0
    if (isTold) reports.onBuffering(false)
    isTold = false
  })
  signal.addEventListener('abort', () => window.clearTimeout(timer))

  let known = ''
  // The app hears of the film before its ranges, and that may be as late as its first frame.
  let hasFrame = false
  on(['emptied'], () => {
    hasFrame = false
  })
  on(['loadeddata'], () => {
    hasFrame = true
  })
  on(['progress', 'loadeddata', 'canplaythrough', 'timeupdate'], () => {
    if (!hasFrame) return
    const ranges = Array.from({ length: video.buffered.length }, (_, index): [number, number] => [
      milliseconds(video.buffered.start(index)),
      milliseconds(video.buffered.end(index)),
    ])
    if (String(ranges) === known) return
    known = String(ranges)
    reports.onBuffered(ranges)
  })
}
