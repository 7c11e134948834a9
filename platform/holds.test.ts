import { expect, test, vi } from 'vitest'
import { hold, unlessHeld } from '#platform/holds.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'

test('a host without this service still has its files cleared up, unless they are in use', async () => {
  connectHost(linkPair()[0])
  const cleanUp = vi.fn(async () => {})
  const release = await hold('a film')
  await unlessHeld('a film', cleanUp)
  expect(cleanUp).not.toHaveBeenCalled()
  await release()
  await unlessHeld('a film', cleanUp)
  expect(cleanUp).toHaveBeenCalledOnce()
})
