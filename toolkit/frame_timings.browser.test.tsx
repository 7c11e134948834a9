/*
 * Checks when frames are measured and how long they last. The tests subscribe to the shared
 * observables, cause work or key presses, and count the timings that arrive; unsubscribing must
 * stop the measuring.
 */
import { firstValueFrom } from 'rxjs'
import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { type FrameTiming, frameTimings, movingFrameTimings } from '#toolkit/frame_timings.ts'

test('frames are measured while something moves, and none of a page at rest', async () => {
  let count = 0
  const measuring = movingFrameTimings.subscribe(() => count++)
  // Repeated: a busy machine may draw nothing until the movement counts as over.
  const countAfterKey = async () => {
    await userEvent.keyboard('a')
    return count
  }
  await expect.poll(countAfterKey).toBeGreaterThan(5)

  const restsFor = async (milliseconds: number) => {
    const before = count
    await new Promise((resolve) => setTimeout(resolve, milliseconds))
    return count === before
  }
  // Measuring goes on for 1000 ms after the last key, so the first windows of 200 ms may still
  // count frames.
  await expect.poll(() => restsFor(200)).toBe(true)
  await expect.poll(countAfterKey).toBeGreaterThan(count)
  measuring.unsubscribe()
  expect(await restsFor(100)).toBe(true)
})

test('a frame lasts until the page is free', async () => {
  const timings: FrameTiming[] = []
  const measuring = frameTimings.subscribe((timing) => timings.push(timing))
  const work = () => {
    const end = performance.now() + 60
    // Blocks the main thread, so the frame cannot end before these 60 ms are over.
    while (performance.now() < end);
    if (timings.length < 5) requestAnimationFrame(work)
  }
  requestAnimationFrame(work)
  await expect.poll(() => timings.length).toBeGreaterThan(5)
  measuring.unsubscribe()
  expect(Math.max(...timings.map(({ start, end }) => end - start))).toBeGreaterThanOrEqual(60)
})

test('measuring ends with a frame that the next one has ended', async () => {
  // A busy page is never idle between two frames.
  const idle = vi.spyOn(window, 'requestIdleCallback').mockReturnValue(0)
  // `firstValueFrom` unsubscribes during the emission. If that happens inside `draw`, the cleanup
  // cancels just the old request, so `draw` must not make a new one.
  await firstValueFrom(frameTimings)
  const requests = vi.spyOn(window, 'requestAnimationFrame')
  await new Promise((resolve) => setTimeout(resolve, 200))
  expect(requests).not.toHaveBeenCalled()
  requests.mockRestore()
  idle.mockRestore()
})
