/**
 * A clip that stands for a live picture. Its address ends in "#live=" and the time when it began,
 * in milliseconds since 1970; since then it has been shown again and again. All who play it see the
 * same moment.
 */

/** Seconds that the picture may be behind or ahead. */
const tolerance = 0.7
/** Milliseconds between two corrections: on a slow network each one costs a wait of its own. */
const pause = 15_000

export function keepLiveClipsInTime(video: HTMLVideoElement, signal: AbortSignal): void {
  let corrected = Number.NEGATIVE_INFINITY
  /** Seconds; null where the film is no live picture or in time. */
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
  // After a wait, and where it begins again.
  for (const event of ['playing', 'seeked']) video.addEventListener(event, correct, { signal })
}
