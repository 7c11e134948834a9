/*
 * Drives a BQVideoPlayer over a linked pair of app and host ends, where the host side is a fake
 * phone. The app's calls land as short texts in `calls`, and `prepare`, `fail` and `draw` send the
 * phone's reports back. A test usually alternates between the two: it awaits the expected calls,
 * then reports on the texture they named. The link and the state at the top are shared by the
 * whole file, so `beforeEach` resets the state and `afterEach` closes the player. Ticks of playing
 * are made by hand, through `playOn` or a captured interval callback.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { BQVideoPlayer } from '#packages/bq_video_player/index.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { reportsToApp, serveBridge } from '#platform/bridge.ts'
import { fromJson, type JsonText, toJson } from '#platform/channel_contract.ts'
import {
  type Connection,
  connectivityChangesChannel,
  connectivityChannel,
} from '#platform/connectivity.ts'
import { EventSource } from '#platform/event_channel.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import { screenChannel } from '#platform/screen.ts'
import { videoPlayerChannel, videoPlayerEvents } from '#platform/video_player.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const url = 'https://media.plumo.example/film.mp4'
const calls: string[] = []
let connection: Connection
let textures = 0
let refusal: Error | null
let triesAgain: boolean
let screenIsOn: boolean
/** Of every player, in milliseconds. */
let position: number

const [app, host] = linkPair()
connectHost(app)
const network = new EventSource<Connection>(connectivityChangesChannel, host)
serveHostService(connectivityChannel, host, { current: async () => connection })
serveBridge(screenChannel, host, {
  keepOn({ on }) {
    screenIsOn = on
  },
})
/** Without a result a phone may answer anything. */
const answer = (name: string, result?: () => object) => [
  name,
  (text: JsonText<{ textureId: number; location?: number }>) => {
    // The remaining values follow in the order in which the app wrote them, so a seek of player 1
    // to 9000 is logged as `seekTo 1 9000`.
    const { textureId, ...values } = fromJson(text)
    calls.push([name, textureId, ...Object.values(values)].join(' '))
    return result ? toJson(result()) : `${name}: done`
  },
]
serveBridge(videoPlayerChannel, host, {
  create(text: JsonText<object>) {
    if (refusal) throw refusal
    textures += 1
    calls.push(`create ${Object.values(fromJson(text)).join()}`)
    return toJson({ textureId: textures })
  },
  ...Object.fromEntries([
    ...['prepare', 'play', 'pause', 'seekTo', 'setVolume', 'playbackRate'].map((name) =>
      answer(name),
    ),
    ...['setShouldLoop', 'refresh', 'dispose'].map((name) => answer(name)),
    answer('position', () => ({ position })),
    answer('retry', () => ({ result: triesAgain })),
  ]),
} as never)
const reports = reportsToApp(videoPlayerChannel, host)

const prepare = (textureId: number) =>
  reports.onPrepared([toJson({ textureId, duration: 9000, width: 90, height: 160 })])
const fail = (textureId: number) =>
  reports.onError([toJson({ textureId, code: '3', message: 'broken' })])
const draw = (textureId: number, what: number = videoPlayerEvents.firstVideoRenderingStart) =>
  reports.onEvent([toJson({ textureId, what, extra: '0' })])
/** Waits for as many calls as are expected, and forgets them. */
async function expectCalls(...expected: string[]) {
  // At least, not exactly: the whole log is taken next, so a surplus call that is already there
  // fails the comparison. Without arguments nothing is waited for, and the log must be empty at
  // that moment.
  await expect.poll(() => calls.length).toBeGreaterThanOrEqual(expected.length)
  expect(calls.splice(0)).toEqual(expected)
}

let player: BQVideoPlayer
async function playOn(ticks: number) {
  for (; ticks > 0; ticks--) {
    position += 500
    await player.updatePosition()
  }
}

beforeEach(() => {
  vi.spyOn(console, 'warn').mockReturnValue()
  // Stopped, or players would ask for their position whenever a busy machine takes half a second.
  vi.spyOn(globalThis, 'setInterval').mockReturnValue(0 as never)
  connection = 'wifi'
  refusal = null
  triesAgain = false
  textures = 0
  position = 7000
  calls.length = 0
  player = new BQVideoPlayer({ url })
})

// Closing also unsubscribes from the network and the app state; a player left open would answer
// the `network.send` of a later test with calls of its own.
afterEach(() => player.close())

const creation = `create 0,${url},${url},,,,0,`
/**
 * What a prepared film that should play is sent, in this order; a live stream gets neither the
 * seek nor the looping.
 */
const settings = (id: number, position: number) => [
  `seekTo ${id} ${position}`,
  `setShouldLoop ${id} false`,
  `setVolume ${id} 1 1`,
  `play ${id}`,
  `playbackRate ${id} 1`,
]

test('what is set before the film is prepared follows then, in one fixed order', async () => {
  const opened = player.open()
  player.setSpeed(1.5)
  // The length is still unknown, so 20000 is kept as it is and cut to the film's 9000 only in
  // `onPrepared`.
  player.seekTo(20_000)
  player.play()
  await expectCalls(creation, 'prepare 1')
  prepare(1)
  await opened
  await expectCalls(...settings(1, 9000).slice(0, -1), 'playbackRate 1 1.5')
  expect(screenIsOn).toBe(true)

  player.close()
  await expectCalls('dispose 1')
  expect(screenIsOn).toBe(false)
})

test('a position that was asked for before a seek is out of date', async () => {
  unawaited(player.open(), 'opening')
  await expectCalls(creation, 'prepare 1')
  prepare(1)
  await player.updatePosition()
  expect(player.value.value.position).toBe(7000)
  // This request notes 7000 before it waits. The seek sets 3000 meanwhile, the two no longer
  // match, and the answer of 7000 is dropped.
  const late = player.updatePosition()
  player.seekTo(3000)
  await late
  expect(player.value.value.position).toBe(3000)
})

test('a film that plays again after its end is sought to its start before', async () => {
  unawaited(player.open(), 'opening')
  player.play()
  await expectCalls(creation, 'prepare 1')
  prepare(1)
  await expectCalls(...settings(1, 0))
  // Both ways give a single seek: `replay` seeks by itself, which clears `isCompleted`, so the
  // `play` that it calls does not seek again.
  for (const again of [() => player.replay(), () => player.play()]) {
    reports.onCompleted([toJson({ textureId: 1 })])
    await expect.poll(() => player.value.value.isCompleted).toBe(true)
    again()
    await expectCalls('seekTo 1 0', 'play 1')
  }
})

test('on another network a new player goes on, and takes over with its first picture', async () => {
  unawaited(player.open(), 'opening')
  player.play()
  await expectCalls(creation, 'prepare 1')
  prepare(1)
  draw(1)
  await expectCalls(...settings(1, 0))

  network.send('none')
  network.send('mobile')
  await expectCalls('position 1', 'pause 1', creation, 'prepare 2')
  prepare(2)
  // This changes nothing yet: player 1 is still the shown one, and a plain first picture counts
  // only for the shown player. The picture after the seek to 7000 makes the switch.
  draw(2)
  await expectCalls(...settings(2, 7000))
  expect(player.value.value).toMatchObject({ textureId: 1, isRendered: true, isPlaying: true })
  draw(2, videoPlayerEvents.firstVideoRenderingStartAfterSeek)
  await expectCalls('dispose 1')
  expect(player.value.value).toMatchObject({ textureId: 2, position: 7000, isBuffering: false })

  // Closed between two players, it gives back both, once.
  network.send('wifi')
  await expectCalls('position 2', 'pause 2', creation, 'prepare 3')
  player.close()
  await expectCalls('dispose 3', 'dispose 2')
})

test('a film that still loads is opened anew on another network', async () => {
  unawaited(player.open(), 'opening')
  player.play()
  await expectCalls(creation, 'prepare 1')
  // Before the film is prepared there is no position to ask for and no picture to keep, so player
  // 1 goes at once and player 2 is shown from its creation. That is why the plain first picture is
  // enough for player 2.
  network.send('mobile')
  await expectCalls('dispose 1', creation, 'prepare 2')
  prepare(2)
  draw(2)
  await expectCalls(...settings(2, 0))
  expect(player.value.value).toMatchObject({ textureId: 2, isRendered: true, isBuffering: false })

  network.send('wifi')
  await expectCalls('position 2', 'pause 2', creation, 'prepare 3')
  network.send('mobile')
  await expectCalls('dispose 3', creation, 'prepare 4')
  expect(player.value.value).toMatchObject({ textureId: 2, isRendered: true, isBuffering: true })
})

test('a film that moves on has a picture after some seconds, though the phone tells of none', async () => {
  unawaited(player.open(), 'opening')
  player.play()
  await expectCalls(creation, 'prepare 1')
  prepare(1)
  // Each answer lies beyond the one before, from 7500 on, so each tick counts and the eighth
  // reaches `unseenTicks`. Every player has a count of its own, so the second one needs eight
  // again.
  await playOn(7)
  expect(player.value.value.isRendered).toBe(false)
  await playOn(1)
  expect(player.value.value.isRendered).toBe(true)

  network.send('mobile')
  await expect.poll(() => calls).toContain('prepare 2')
  prepare(2)
  await playOn(7)
  expect(player.value.value.textureId).toBe(1)
  await playOn(1)
  expect(player.value.value.textureId).toBe(2)
})

test('a film that cannot be loaded is opened four times, and again when the user wants it', async () => {
  const opened = player.open()
  player.play()
  // Three failures in a row, the `reopenLimit`, each bring a new player; the fourth is shown to
  // the user, which also resolves `opened`.
  for (const id of [1, 2, 3, 4]) {
    await expectCalls(...(id > 1 ? [`dispose ${id - 1}`] : []), creation, `prepare ${id}`)
    fail(id)
  }
  await opened
  expect(player.value.value).toMatchObject({ errorCode: '3', isBuffering: false })
  expect(screenIsOn).toBe(false)

  player.play()
  await expectCalls('retry 4', 'dispose 4', creation, 'prepare 5')
  prepare(5)
  await expectCalls(...settings(5, 0))
  expect(player.value.value).toMatchObject({ errorCode: null, isPlaying: true })
})

test.each([
  ['is drawn', () => draw(4, videoPlayerEvents.firstVideoRenderingStartAfterSeek)],
  ['moves on', () => playOn(8)],
])('a film that the phone tries again has its picture when it %s', async (_, goOn) => {
  triesAgain = true
  unawaited(player.open(), 'opening')
  player.play()
  for (const id of [1, 2, 3, 4]) {
    await expect.poll(() => calls).toContain(`prepare ${id}`)
    // The fourth player gets a picture before it fails, so that trying again has to forget it:
    // `retry` clears `hasPicture` and `unseenTicks`. With the old picture still noted,
    // `isBuffering` would stay true at the end.
    if (id === 4) {
      prepare(4)
      await goOn()
    }
    fail(id)
  }
  await expect.poll(() => player.value.value.errorCode).toBe('3')
  calls.length = 0
  player.play()
  await expectCalls('retry 4')
  expect(player.value.value.isBuffering).toBe(true)
  prepare(4)
  await expect.poll(() => calls).toContain('playbackRate 4 1')
  await goOn()
  await expect.poll(() => player.value.value.isBuffering).toBe(false)
})

test('a film is opened where it is found, and elsewhere after a failure', async () => {
  // Null for null keeps the address in use, and a failed one gains a plus sign. So the first four
  // players open the address with none, one, two and three of them.
  const findUrl = vi.fn(async (failed: string | null) => failed && `${failed}+`)
  player = new BQVideoPlayer({ url, findUrl })
  const at = (address: string) => `create 0,${address},${address},,,,0,`
  unawaited(player.open(), 'opening')
  player.play()
  let address = url
  for (const id of [1, 2, 3, 4]) {
    await expectCalls(...(id > 1 ? [`dispose ${id - 1}`] : []), at(address), `prepare ${id}`)
    fail(id)
    address += '+'
  }
  await expect.poll(() => player.value.value.errorCode).toBe('3')
  player.play()
  await expectCalls('dispose 4', at(address), 'prepare 5')
  prepare(5)
  await expectCalls(...settings(5, 0))

  network.send('mobile')
  // Player 5 is disposed of, not paused, since it never had a picture. It was prepared, which
  // cleared `failedUrl`, so `findUrl` gets null and the address stays.
  await expectCalls('position 5', 'dispose 5', at(address), 'prepare 6')
  expect(findUrl).toHaveBeenLastCalledWith(null)
})

test('failures count no longer when the film has run for a while', async () => {
  unawaited(player.open(), 'opening')
  player.play()
  for (const id of [1, 2, 3, 4, 5]) {
    await expect.poll(() => calls).toContain(`prepare ${id}`)
    prepare(id)
    // The plain event counts for player 1, the one after a seek for its successors, which are not
    // shown yet. Without a picture no tick is steady.
    draw(id, videoPlayerEvents.firstVideoRenderingStart)
    draw(id, videoPlayerEvents.firstVideoRenderingStartAfterSeek)
    const tick = vi.mocked(setInterval).mock.lastCall?.[0] as () => void
    // These 120 ticks, well over the 20 of `steadyTicks`, set `reopened` back to 0. Otherwise the
    // fourth failure would be final and player 5 would not come.
    for (let passed = 0; passed < 60_000; passed += 500) tick()
    fail(id)
  }
  await expect.poll(() => calls).toContain('prepare 6')
  expect(player.value.value.errorCode).toBe(null)
})

test('a film that is opened or wanted in the background plays when the app is back', async () => {
  appState.value = 'paused'
  unawaited(player.open(), 'opening')
  player.play()
  await expectCalls(creation, 'prepare 1')
  prepare(1)
  await expect.poll(() => calls.splice(0)).toContain('pause 1')
  appState.value = 'resumed'
  await expectCalls('play 1')

  appState.value = 'paused'
  player.play()
  player.pause()
  appState.value = 'resumed'
  await expectCalls('pause 1')
})

test('a phone that gives no player is an error, after which closing and opening work', async () => {
  refusal = new Error('too many players')
  await player.open()
  expect(player.value.value.errorCode).toBe('-210002')
  player.close()
  refusal = null
  unawaited(player.open(), 'opening')
  // `start` waits once before it creates anything and then finds that its player is no longer the
  // active one, so this opening leaves no call.
  player.close()
  await expectCalls()
  unawaited(player.open(), 'opening')
  await expectCalls(creation, 'prepare 1')
})

test('without a network only films of the phone are opened, others when it is back', async () => {
  connection = 'none'
  await player.open()
  expect(player.value.value.errorCode).toBe('-210001')
  const local = new BQVideoPlayer({ url: '/documents/film.mp4' })
  unawaited(local.open(), 'opening')
  await expectCalls('create 0,/documents/film.mp4,/documents/film.mp4,,,,0,', 'prepare 1')
  local.close()
  await expectCalls('dispose 1')

  // Must be set before the change is sent: the new opening asks for the current connection again
  // and would give up on `none`.
  connection = 'wifi'
  network.send('wifi')
  await expectCalls(creation, 'prepare 2')
})

test('a live stream is joined anew after a pause', async () => {
  player = new BQVideoPlayer({ url, type: 'Live', streamId: 'lesson' })
  unawaited(player.open(), 'opening')
  player.play()
  await expectCalls(`create 1,${url},lesson,,,,0,`, 'prepare 1')
  prepare(1)
  await expectCalls('setVolume 1 1 1', 'play 1', 'playbackRate 1 1')
  player.pause()
  player.play()
  await expectCalls('pause 1', `refresh 1 1 ${url} `)
  expect(screenIsOn).toBe(true)
  // A phone need not report anything before the next pause, but may.
  player.pause()
  await expectCalls('pause 1')
  player.play()
  await expectCalls(`refresh 1 1 ${url} `)
  // When the phone does report, the settings are sent once more, `play` among them.
  prepare(1)
  await expectCalls('setVolume 1 1 1', 'play 1', 'playbackRate 1 1')
})
