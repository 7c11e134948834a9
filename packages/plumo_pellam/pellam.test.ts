import { expect, test, vi } from 'vitest'
import { PlumoPellam } from '#packages/plumo_pellam/index.ts'
import { EventSource } from '#platform/event_channel.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { MethodChannel } from '#platform/method_channel.ts'
import { uploadChannel, uploadEvents } from '#platform/uploads.ts'

test('the files of a run go to the host, and only the newest run hears of them', async () => {
  const [app, host] = linkPair()
  connectHost(app)
  const events = new EventSource(uploadEvents, host)
  const received = vi.fn()
  new MethodChannel(uploadChannel, host).setMethodCallHandler((call) => {
    if (call.method === 'uploadByConfig') received(call.arguments)
  })
  const listener = () => ({ onProgress: vi.fn(), onCompleteSuccess: vi.fn() })
  const [older, newer] = [listener(), listener()]
  new PlumoPellam(older)
  await new PlumoPellam(newer).uploadByConfig([
    { path: '/external/cat.mp4', token: 'ab', endpoints: ['one', 'two'], type: 1 },
  ])
  events.send(['onProgress', 0, 0.5])
  events.send(['onCompleteSuccess', 0, 'Failed', 7, 'no network'])

  expect(received.mock.calls).toEqual([[[['/external/cat.mp4', 'ab', ['one', 'two'], 1]]]])
  const info = { status: 'Failed', errorCode: 7, message: 'no network' }
  await expect.poll(() => newer.onCompleteSuccess.mock.calls).toEqual([[0, info]])
  expect(newer.onProgress.mock.calls).toEqual([[0, 0.5]])
  expect(older.onProgress).not.toHaveBeenCalled()
})
