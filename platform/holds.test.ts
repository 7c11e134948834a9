/*
 * Checks the locks against a host that serves no channel, where `holds.ts` falls back on locks of
 * its own page.
 */
import { setImmediate } from 'node:timers/promises'
import { beforeAll, expect, test, vi } from 'vitest'
import { hold, unlessHeld } from '#platform/holds.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'

beforeAll(() => connectHost(linkPair()[0]))

test('a host without this service still has its files cleared up, unless they are in use', async () => {
  const cleanUp = vi.fn(async () => {})
  const release = await hold('a film')
  await unlessHeld('a film', cleanUp)
  expect(cleanUp).not.toHaveBeenCalled()
  await release()
  await unlessHeld('a film', cleanUp)
  expect(cleanUp).toHaveBeenCalledOnce()
})

test('there, too, files are used only after a running clean-up', async () => {
  const events: string[] = []
  // Not awaited, so that the claim comes before the hold.
  const cleaning = unlessHeld('a film', async () => {
    // Gives a hold that did not wait the chance to put "in use" first.
    await setImmediate()
    events.push('cleared up')
  })
  await hold('a film')
  events.push('in use')
  await cleaning
  expect(events).toEqual(['cleared up', 'in use'])
})
