/*
 * Two pages of one device use the holds channel: a claim refuses a second claim to the same name,
 * and delays a hold on it until the signal of the claiming page aborts.
 */
import { setImmediate } from 'node:timers/promises'
import { expect, test } from 'vitest'
import { startDevice } from '#host/testing/start_device.ts'
import { holdsChannel } from '#platform/holds.ts'
import { hostService } from '#platform/host_service.ts'

const device = startDevice()

test('a clean-up excludes another one, and a page waits for it, until its own page has gone', async () => {
  const gone = new AbortController()
  const cleaner = hostService(holdsChannel, device.connect(gone.signal))
  const user = hostService(holdsChannel, device.connect(new AbortController().signal))
  expect(await cleaner.claim(1, 'a film')).toBe(true)
  expect(await user.claim(1, 'a film')).toBe(false)
  expect(await user.claim(2, 'another film')).toBe(true)

  let isHeld = false
  const holding = user.hold(3, 'a film').then(() => {
    isHeld = true
  })
  // A turn of the event loop gives a hold that was granted too early time to show.
  await setImmediate()
  expect(isHeld).toBe(false)
  gone.abort()
  await holding
})
