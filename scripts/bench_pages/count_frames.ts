/**
 * Publishes the page's counters, which `countsOf` in `bench/frame_time.ts` reads, and counts its
 * frames among them. `look` is called with each frame.
 */
export function countFrames(counts: { frames: number }, look = () => {}): void {
  Object.assign(window, { counts })
  const count = () => {
    counts.frames++
    look()
    requestAnimationFrame(count)
  }
  requestAnimationFrame(count)
}
