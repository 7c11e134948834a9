import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { type FrameTiming, frameTimings, movingFrameTimings } from '#toolkit/frame_timings.ts'

test('frames are measured while something moves, and none of a page at rest', async () => {
  let count = 0
  const measuring = movingFrameTimings.subscribe(() => count++)
  await vi.waitFor(() => expect(count).toBeGreaterThan(5))

  const restsFor = async (milliseconds: number) => {
    const before = count
    await new Promise((resolve) => setTimeout(resolve, milliseconds))
    return count === before
  }
  await vi.waitFor(async () => expect(await restsFor(200)).toBe(true), { timeout: 5000 })
  await userEvent.keyboard('a')
  await vi.waitFor(async () => expect(await restsFor(50)).toBe(false))
  measuring.unsubscribe()
  expect(await restsFor(100)).toBe(true)
})

test('a frame lasts until the page is free', async () => {
  const timings: FrameTiming[] = []
  const measuring = frameTimings.subscribe((timing) => timings.push(timing))
  const work = () => {
    const end = performance.now() + 60
    while (performance.now() < end);
    if (timings.length < 5) requestAnimationFrame(work)
  }
  requestAnimationFrame(work)
  await vi.waitFor(() => expect(timings.length).toBeGreaterThan(5))
  measuring.unsubscribe()
  expect(Math.max(...timings.map(({ start, end }) => end - start))).toBeGreaterThanOrEqual(60)
})
