/*
 * Checks the app's channel classes against a host played by the test at the other end of a link
 * pair. Methods are tried in both directions, events from the host to the app only.
 */
import { expect, test, vi } from 'vitest'
import { BaseEventChannel, BaseMethodChannel } from '#packages/bq_channel_manager/index.ts'
import { eventContract, methodContract } from '#platform/channel_contract.ts'
import { EventSource } from '#platform/event_channel.ts'
import { linkPair } from '#platform/host_link.ts'
import { MethodChannel, MissingPluginException } from '#platform/method_channel.ts'

const playerChannel = methodContract<
  { play(): void },
  { onInfo(values: [id: number, text: string]): (string | number)[] }
>('player')
const uploads = eventContract<
  ['onProgress', key: number, progress: number] | ['onSomethingNew', number]
>('uploads')

test('a method channel announces itself and hands its calls to the handler of their name', async () => {
  const [app, host] = linkPair()
  const player = new MethodChannel(playerChannel, host)
  const received = vi.fn()
  // Set before the app's channel is made, because its constructor sends `_connectReady` at once.
  player.setMethodCallHandler(({ method }) => received(method))
  new BaseMethodChannel(playerChannel, { onInfo: async (id, text) => [text, id] }, app)

  expect(received.mock.calls).toEqual([['_connectReady']])
  // The list is spread over the handler's parameters: 7 becomes `id`, 'ready' becomes `text`.
  expect(await player.invokeMethod('onInfo', [7, 'ready'])).toEqual(['ready', 7])
  // Every object inherits `toString`, yet only names among the handlers may be called.
  await expect(player.invokeMethod('toString')).rejects.toThrow(MissingPluginException)
})

test('without a host only the calls that somebody waits for fail', async () => {
  const [app] = linkPair()
  const channel = new BaseMethodChannel(playerChannel, {}, app)
  // The greeting from the constructor fails too, but that failure is swallowed there.
  await expect(channel.host.play()).rejects.toThrow(MissingPluginException)
})

test('events reach the newest listener, also after a failure that the host reports', async () => {
  const [app, host] = linkPair()
  const source = new EventSource(uploads, host)
  const first = vi.fn()
  const second = vi.fn()
  new BaseEventChannel(uploads, { onProgress: first }, app)
  new BaseEventChannel(uploads, { onProgress: second }, app)
  source.fail('busy', 'try later')
  // Nobody handles this kind, so it is passed over without an error.
  source.send(['onSomethingNew', 1])
  source.send(['onProgress', 0, 0.5])
  await expect.poll(() => second.mock.calls).toEqual([[0, 0.5]])
  // Means something only after the second listener has heard the event.
  expect(first).not.toHaveBeenCalled()
})
