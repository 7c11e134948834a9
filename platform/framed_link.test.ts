/*
 * Joins two links in memory and checks how calls, answers and failures travel between them as
 * frames. A frame that one end transmits goes straight into `receive` of the other, so a handler
 * has already been called when `send` returns. Several tests rely on this to answer late, break
 * the link or slip in a bad frame while a call is pending. Time-outs run on fake timers.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { FramedLink } from '#platform/framed_link.ts'
import { LinkBrokenError } from '#platform/host_link.ts'

afterEach(() => {
  vi.useRealTimers()
})

function connected() {
  const [app, host] = [new FramedLink(), new FramedLink()]
  const connect = () => {
    app.connect((frame) => host.receive(frame))
    host.connect((frame) => app.receive(frame))
  }
  connect()
  return { app, host, connect }
}

test.each([
  ['null', null],
  ['nothing in it', new Uint8Array()],
  ['bytes', Uint8Array.of(1, 2, 255)],
])('a message and its answer arrive with %s', async (_, message) => {
  const { app, host } = connected()
  const received: unknown[] = []
  // The header of the name counts UTF-8 bytes, not characters: these two take 6.
  host.setHandler('频道', async (given) => {
    received.push(given)
    return given
  })
  // An empty message must not turn into null, so the two travel as different kinds of frame.
  expect(await app.send('频道', message)).toEqual(message)
  expect(received).toEqual([message])
})

test('calls are answered in any order, in both directions at once', async () => {
  const { app, host } = connected()
  const answers: (() => void)[] = []
  const late = (message: Uint8Array | null) =>
    new Promise<Uint8Array | null>((resolve) => answers.push(() => resolve(message)))
  host.setHandler('late', late)
  app.setHandler('late', late)
  const order: string[] = []
  // Each end numbers its own calls, so the app's first and the host's first both have the id 1.
  const calls = [
    app.send('late', Uint8Array.of(1)).then((reply) => order.push(`app ${reply}`)),
    app.send('late', Uint8Array.of(2)).then((reply) => order.push(`app ${reply}`)),
    host.send('late', Uint8Array.of(3)).then((reply) => order.push(`host ${reply}`)),
  ]
  for (const answer of answers.reverse()) answer()
  await Promise.all(calls)
  expect(order).toEqual(['host 3', 'app 2', 'app 1'])
})

test('a handler that fails is told, and a channel without one answers null', async () => {
  const { app, host } = connected()
  host.setHandler('broken', async () => {
    throw new Error('no space left')
  })
  // The reason travels as the text "Error: no space left", so only a part of it is compared.
  await expect(app.send('broken', null)).rejects.toThrow('no space left')
  expect(await app.send('unknown', null)).toBeNull()
})

test('a break fails the calls under way; new ones wait for the connection and keep their order', async () => {
  const { app, host, connect } = connected()
  const received: unknown[] = []
  host.setHandler('lost', () => new Promise(() => {}))
  host.setHandler('kept', async (message) => {
    received.push(message?.[0])
    return message
  })
  const lost = app.send('lost', null)
  app.disconnect()
  await expect(lost).rejects.toBeInstanceOf(LinkBrokenError)
  // These wait in the queue, which `disconnect` spares; `connect` empties it before the third call
  // is sent.
  const kept = [app.send('kept', Uint8Array.of(1)), app.send('kept', Uint8Array.of(2))]
  app.disconnect() // another try that failed
  connect()
  kept.push(app.send('kept', Uint8Array.of(3)))
  await Promise.all(kept)
  expect(received).toEqual([1, 2, 3])
})

test('a call waits longer for the first connection than for one that was lost', async () => {
  vi.useFakeTimers()
  const { app } = connected()
  app.disconnect()
  const failures: string[] = []
  const call = (link: FramedLink, what: string) =>
    link.send('any', null).catch(({ name }) => failures.push(`${what}: ${name}`))
  // The new link gives up after 60 seconds, the one that was connected after 5.
  const calls = [call(new FramedLink(), 'never connected'), call(app, 'lost')]
  await vi.advanceTimersByTimeAsync(5_000)
  expect(failures).toEqual(['lost: LinkBrokenError'])
  await vi.advanceTimersByTimeAsync(55_000)
  await Promise.all(calls)
  expect(failures).toEqual(['lost: LinkBrokenError', 'never connected: LinkBrokenError'])
})

test.each([
  ['nothing', []],
  ['a cut head', [1, 0, 0]],
  ['an unknown kind', [9, 1, 0, 0, 0]],
  ['a channel name longer than the frame', [1, 1, 0, 0, 0, 200, 97]],
  ['a channel name that is no text', [1, 1, 0, 0, 0, 1, 255]],
])('a frame with %s is refused and harms nothing', async (_, frame) => {
  const { app, host } = connected()
  host.setHandler('echo', async (message) => message)
  // Its id is 1, as in the complete headers above, and its answer is still outstanding when the
  // bad frames arrive.
  const running = app.send('echo', Uint8Array.of(7))
  expect(() => host.receive(Uint8Array.from(frame))).toThrow()
  expect(() => app.receive(Uint8Array.from(frame))).toThrow()
  expect(await running).toEqual(Uint8Array.of(7))
})
