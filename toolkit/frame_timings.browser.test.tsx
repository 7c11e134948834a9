import { expect, test, vi } from 'vitest'
import { userEvent } from 'vitest/browser'
import { movingFrameTimings } from '#toolkit/frame_timings.ts'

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
