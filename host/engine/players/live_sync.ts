/**
 * A simulated live stream: a looped clip whose position follows the clock. Its URL ends in "#live="
 * and the time at which it began, in milliseconds since 1970, so that all who play it are in sync.
 */

/** The drift, in seconds, that is not corrected. */
const tolerance = 0.7
/** Milliseconds between two corrections: on a slow network each seek stalls playback. */
const pause = 15_000

export function syncLiveClips(video: HTMLVideoElement, signal: AbortSignal): void {
  let corrected = Number.NEGATIVE_INFINITY
  /** Seconds; null where the video is no live stream or in sync. */
  const rightPlace = () => {
    const [, begin] = /#live=(\d+)$/.exec(video.src) ?? []
    if (!begin || !video.duration) return null
    const place = ((Date.now() - Number(begin)) / 1000) % video.duration
    const distance = Math.abs(place - video.currentTime)
    return Math.min(distance, video.duration - distance) > tolerance ? place : null
  }
  const begin = () => {
    corrected = Number.NEGATIVE_INFINITY
    video.loop = video.src.includes('#live=')
    video.currentTime = rightPlace() ?? video.currentTime
  }
  const correct = () => {
    const place = rightPlace()
    if (place === null || performance.now() - corrected < pause) return
    corrected = performance.now()
    video.currentTime = place
  }
  video.addEventListener('loadedmetadata', begin, { signal })
  // After a stall, and at the start of each loop.
  for (const event of ['playing', 'seeked']) video.addEventListener(event, correct, { signal })
}
