/*
 * Runs event streams from a host's `EventSource` to the app's `eventChannel` over a linked pair in
 * memory. Before each test a fresh pair, call log and source replace the old ones, so no listener
 * or early event carries over. The tests subscribe, wait with `settled`, send from the host's end,
 * wait again, then compare what was heard.
 */
import { beforeEach, expect, test } from 'vitest'
import { eventContract } from '#platform/channel_contract.ts'
import { EventSource, eventChannel } from '#platform/event_channel.ts'
import { type HostLink, linkPair } from '#platform/host_link.ts'
import { decodeMethodCall } from '#platform/standard_codec.ts'

let app: HostLink
let host: HostLink
const stepsChannel = eventContract<number>('steps')
let source: EventSource<number>
let calls: string[]

beforeEach(() => {
  let appEnd: HostLink
  ;[appEnd, host] = linkPair()
  calls = []
  app = {
    ...appEnd,
    // Logs the method's name, then passes the message on unchanged, so a test can count the app's
    // requests to the host.
    send(channel, message) {
      calls.push(decodeMethodCall(message as Uint8Array).method)
      return appEnd.send(channel, message)
    },
  }
  source = new EventSource(stepsChannel, host)
})

/**
 * The timer fires after promise callbacks that are already queued; without this wait a test would
 * compare before messages have crossed.
 */
const settled = () => new Promise((resolve) => setTimeout(resolve))

test('the host is asked once for all listeners, and told when the last one leaves', async () => {
  source.send(0) // nobody hears it
  const steps = eventChannel(stepsChannel, app)
  const [first, second]: [number[], number[]] = [[], []]
  const one = steps.subscribe((step) => first.push(step))
  const two = steps.subscribe((step) => second.push(step))
  await settled()
  source.send(1)
  await settled()
  one.unsubscribe()
  source.send(2)
  await settled()
  two.unsubscribe()
  await settled()
  source.send(3)
  await settled()
  // `one` leaves before 2 is sent, so only `second` gets it; 0 and 3 find no listener.
  expect([first, second, calls]).toEqual([[1], [1, 2], ['listen', 'cancel']])
})

test('a source that keeps what comes early tells it to the first listener, once', async () => {
  const player = new EventSource(stepsChannel, host, { keepsEarly: true })
  player.send(1)
  player.fail('lost', 'no film')
  const heard: unknown[] = []
  const listen = () =>
    eventChannel(stepsChannel, app).subscribe({
      next: (step) => heard.push(step),
      error: ({ code }) => heard.push(code),
    })
  listen()
  await settled()
  player.send(2) // nobody hears it
  listen()
  await settled()
  // The failure ended the first stream, so 2 is dropped, and the second listener gets neither 1
  // nor 'lost' again.
  expect(heard).toEqual([1, 'lost'])
})

test('a newer stream takes the channel over, and the older one cannot silence it', async () => {
  const heard: string[] = []
  const listen = (name: string) =>
    eventChannel(stepsChannel, app).subscribe((step) => heard.push(`${name} ${step}`))
  const old = listen('old')
  listen('new')
  await settled()
  // Leaving after 'new' has subscribed must not stop the events for 'new'.
  old.unsubscribe()
  await settled()
  source.send(1)
  await settled()
  expect(heard).toEqual(['new 1'])
})

test('a failure ends the stream with what the host told', async () => {
  const failures: unknown[] = []
  eventChannel(stepsChannel, app).subscribe({ error: (error) => failures.push(error) })
  await settled()
  source.fail('lost', 'no sensor')
  await settled()
  expect(failures).toEqual([expect.objectContaining({ code: 'lost', message: 'no sensor' })])
})

test('a channel that no host serves fails instead of staying silent', async () => {
  const failures: unknown[] = []
  eventChannel(eventContract('nothing'), app).subscribe({
    error: (error) => failures.push(error),
  })
  await settled()
  expect(failures).toEqual([expect.objectContaining({ name: 'MissingPluginException' })])
})
