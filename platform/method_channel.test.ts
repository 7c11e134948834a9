/*
 * Runs both ends of a channel in one process: each test joins a fresh pair of links, sets handlers
 * and calls across. A call can end in three ways: with a result, with a failure that arrives as an
 * exception carrying a code and message, or with no reply, which the caller sees as a
 * MissingPluginException. The last test puts a typed service on the same links.
 */
import { expect, test } from 'vitest'
import { linkPair } from '#platform/host_link.ts'
import { hostService, serveHostService, serviceContract } from '#platform/host_service.ts'
import { MethodChannel, MissingPluginException } from '#platform/method_channel.ts'
import { PlatformException } from '#platform/standard_codec.ts'

function channels() {
  const [app, host] = linkPair()
  return {
    app: new MethodChannel('player', app),
    host: new MethodChannel('player', host),
    links: [app, host] as const,
  }
}

test('calls go both ways and give the result of the other side', async () => {
  const { app, host } = channels()
  host.setMethodCallHandler(async ({ method, arguments: given }) => [method, given])
  app.setMethodCallHandler(() => undefined)
  expect(await app.invokeMethod('seek', { time: 3 })).toEqual(['seek', { time: 3 }])
  // The app's handler returns undefined, which reaches the caller as null.
  expect(await host.invokeMethod('onSeek')).toBeNull()
})

test.each([
  [
    'its code and details',
    new PlatformException('busy', '忙', [1]),
    { code: 'busy', message: '忙', details: [1] },
  ],
  ['its text', new Error('broken'), { code: 'error', message: 'broken' }],
])('a failure arrives with %s', async (_, failure, expected) => {
  const { app, host } = channels()
  host.setMethodCallHandler(() => {
    throw failure
  })
  await expect(app.invokeMethod('play')).rejects.toMatchObject(expected)
})

test('a result that cannot be serialized is answered as a failure', async () => {
  const { app, host } = channels()
  // The handler itself succeeds here; encoding its result fails inside the same try block, so the
  // caller still gets an error reply.
  host.setMethodCallHandler(() => new Date())
  await expect(app.invokeMethod('play')).rejects.toBeInstanceOf(PlatformException)
})

test('a channel that nobody serves is told apart from a failure', async () => {
  const { app, host } = channels()
  await expect(app.invokeMethod('play')).rejects.toBeInstanceOf(MissingPluginException)
  host.setMethodCallHandler(() => 1)
  // Null takes the handler off the link, so the channel is unserved again.
  host.setMethodCallHandler(null)
  await expect(app.invokeMethod('play')).rejects.toBeInstanceOf(MissingPluginException)
})

test('a service answers its own methods only', async () => {
  const clockChannel = serviceContract<{ now(zone: string, offset?: number): Promise<unknown> }>(
    'clock',
  )
  const {
    links: [app, host],
  } = channels()
  serveHostService(clockChannel, host, { now: async (...values) => values })
  // Arguments travel as a list by position, in which undefined becomes null.
  expect(await hostService(clockChannel, app).now('UTC', undefined)).toEqual(['UTC', null])
  // A plain lookup in the object of methods would find these names on its prototype.
  for (const inherited of ['toString', 'constructor', '__proto__']) {
    const call = new MethodChannel(clockChannel, app).invokeMethod(inherited)
    await expect(call).rejects.toBeInstanceOf(MissingPluginException)
  }
})
