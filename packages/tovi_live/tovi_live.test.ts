/*
 * Runs ToviLive against a host played by the test at the other end of a linked pair. The host
 * records each call and replies with what the test has put in `answers`. `ToviLive.instance` is
 * shared by the tests, so its rooms and listeners outlive each of them; only the host's side is
 * cleared in between.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { type LiveEvent, ToviLive } from '#packages/tovi_live/index.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { liveRoomChannel } from '#platform/live_room.ts'
import { MethodChannel } from '#platform/method_channel.ts'
import { PlatformException } from '#platform/standard_codec.ts'

/**
 * By method name. An `Error` is thrown to the caller instead of returned, and a method without an
 * entry answers null.
 */
const answers = new Map<string, unknown>()
const calls: [method: string, values: unknown][] = []
const [app, hostEnd] = linkPair()
const host = new MethodChannel(liveRoomChannel, hostEnd)
host.setMethodCallHandler(({ method, arguments: values }) => {
  calls.push([method, values])
  const answer = answers.get(method)
  if (answer instanceof Error) throw answer
  return answer ?? null
})
connectHost(app)

beforeEach(() => {
  answers.clear()
  calls.length = 0
})

/**
 * The content travels as JSON text inside the list of values, as `readLiveEvent` expects it.
 */
const report = (kind: string, type: string, content: unknown) =>
  host.invokeMethod('onLiveEvent', ['mainApp', kind, type, JSON.stringify(content)])

test('a room is called with the live that was entered last', async () => {
  const room = ToviLive.instance.getAudienceRoom('3101')
  await room.comment('太早')
  answers.set('startPlay', '{"live_id":"l-1","video_res":"https://clip","new_key":1}')
  expect(await room.startPlay()).toMatchObject({ liveId: 'l-1', videoRes: 'https://clip' })
  await ToviLive.instance.getAudienceRoom('3101').comment('你好')
  // A failed start rejects before the room stores a new id, so the `stopPlay` below still names
  // `l-1`.
  answers.set('startPlay', new PlatformException('129004', '没有直播'))
  await expect(room.startPlay()).rejects.toMatchObject({ code: '129004', message: '没有直播' })
  room.stopPlay()
  // The channel's own `_connectReady` call reaches the same handler and is left out of the
  // comparison.
  expect(calls.filter(([method]) => method !== '_connectReady')).toEqual([
    ['comment', ['mainApp', '3101', '', '太早']],
    ['startPlay', ['mainApp', '3101']],
    ['comment', ['mainApp', '3101', 'l-1', '你好']],
    ['startPlay', ['mainApp', '3101']],
    ['stopPlay', ['mainApp', '3101', 'l-1']],
  ])
})

test('listeners get what can be read, and one may leave while it is told', async () => {
  const heard: LiveEvent[] = []
  // Removes itself during the first event; the listener added after it must still hear that event.
  const once = vi.fn(() => ToviLive.instance.removeEventListener(once))
  ToviLive.instance.addEventListener(once)
  ToviLive.instance.addEventListener((event) => heard.push(event))
  const comment = { service_timestamp: 1, user_info: null, content: '你好', send_time_in_ms: 2 }

  await report('ACTION', 'COMMENT', [comment, { ...comment, content: '再见' }])
  await report('STATUS', 'LIVE_BANNED', { service_timestamp: 3, reason: '违规' })
  // These are dropped without failing the host's call: an empty list, a kind in the wrong case,
  // and a type that exists only as an inherited property of the table of readers.
  for (const [kind, type, content] of [
    ['ACTION', 'COMMENT', []],
    ['action', 'COMMENT', [comment]],
    ['STATUS', 'toString', {}],
  ] as const) {
    await report(kind, type, content)
  }
  // A status is read as a single record, so a list is refused. Unlike the dropped reports above,
  // unreadable ones fail the host's call.
  await expect(report('STATUS', 'LIVE_CLOSED', [])).rejects.toThrow('an object')
  await expect(report('ACTION', 'COMMENT', [{ ...comment, content: 5 }])).rejects.toThrow('a text')

  expect(once).toHaveBeenCalledTimes(1)
  // Of the seven reports two are heard, and the first brings both comments in one event.
  expect(heard.map(({ signalType, signals }) => [signalType, signals])).toMatchObject([
    ['COMMENT', [{ content: '你好', userInfo: null, sendTimeInMs: 2 }, { content: '再见' }]],
    ['LIVE_BANNED', [{ serviceTimestamp: 3, reason: '违规' }]],
  ])
})
