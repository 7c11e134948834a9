/**
 * The `<video>` elements of the players. Safari allows sound for each element, not for the page: one
 * that was loaded during a tap keeps it for all its films, also for those that no tap has begun.
 */

/** More than the app has players at a time. */
const enough = 10
const spare: HTMLVideoElement[] = []

function loadSpare(): void {
  while (spare.length < enough) spare.push(document.createElement('video'))
  for (const video of spare) video.load()
}

// This module comes with the first film, which a tap has opened.
loadSpare()
window.addEventListener('pointerup', loadSpare, { capture: true })

export const takeVideo = (): HTMLVideoElement => spare.pop() ?? document.createElement('video')

/** The caller must have removed its listeners. */
export function giveBackVideo(video: HTMLVideoElement): void {
  Object.assign(video, { volume: 1, muted: false, loop: false, defaultPlaybackRate: 1 })
  // Without a source the element stops loading.
  video.removeAttribute('src')
  video.load()
  // A position that this film was to begin at, but never did, would apply to the next one.
  video.currentTime = 0
  spare.push(video)
}
