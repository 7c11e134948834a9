/*
 * Switches a mounted view from one path to another, then calls the `reload` function it got for
 * the first, and expects the data of the second to stay.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { live } from '#debug_page/connection/live.ts'
import { setConnected } from '#debug_page/connection/phone.ts'
import { type Reply, useReply } from '#debug_page/connection/use_reply.ts'

let shown: Reply<string> | undefined

function View({ path }: { readonly path: string }) {
  shown = useReply<string>(path)
  return null
}

test('a late reload of the old path does not replace the data of a new one', async () => {
  // Replies with the last character of the address, so "/a" yields "a".
  vi.spyOn(window, 'fetch').mockImplementation(async (address) =>
    Response.json({ data: String(address).slice(-1), message: 'success', code: 200 }),
  )
  // Skips the proof of the phone, which this mock could not give.
  setConnected(true)
  // `useReply` loads nothing while the count is 0.
  live.set({ state: 'open', count: 1 })
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  flushSync(() => root.render(<View path="/a" />))
  await expect.poll(() => shown?.data).toBe('a')
  const reloadFirst = shown?.reload
  flushSync(() => root.render(<View path="/b" />))
  await reloadFirst?.()
  await expect.poll(() => shown?.data).toBe('b')
})
