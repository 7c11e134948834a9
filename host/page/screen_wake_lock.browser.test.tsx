/*
 * Counts the wake locks held, with a fake `navigator.wakeLock.request`, while overlapping `keepOn`
 * calls arrive over a link pair.
 */
import { expect, test, vi } from 'vitest'
import { serveScreenWakeLock } from '#host/page/screen_wake_lock.ts'
import { bridgeToHost } from '#platform/bridge.ts'
import { linkPair } from '#platform/host_link.ts'
import { screenChannel } from '#platform/screen.ts'

test('the screen stays on as long as somebody wants it, and no longer', async () => {
  let locks = 0
  vi.spyOn(navigator.wakeLock, 'request').mockImplementation(async () => {
    locks++
    const lock = Object.assign(new EventTarget(), {
      type: 'screen' as const,
      released: false,
      onrelease: null,
      // Counts each lock down once, however often it is released.
      async release() {
        if (!lock.released) locks--
        lock.released = true
      },
    })
    return lock
  })
  const [app, page] = linkPair()
  serveScreenWakeLock(page)
  const keepOn = (on: boolean) => bridgeToHost(screenChannel, app).keepOn({ on })

  // Unless the second call waits for the first one's lock, both request one and the count is 2.
  await Promise.all([keepOn(true), keepOn(true)])
  expect(locks).toBe(1)
  // Whatever the order of the adjustments, the last wish decides.
  await Promise.all([keepOn(false), keepOn(true), keepOn(false)])
  expect(locks).toBe(0)
})
