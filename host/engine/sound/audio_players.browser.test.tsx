/*
 * Plays sounds through `AudioPlayer` and the started engine in a browser, and checks what the
 * player reports. A spy on `HTMLMediaElement.prototype.play`, set before each test, still calls
 * the real method; its contexts are the audio elements that the engine has made, which the tests
 * cannot reach otherwise. A new player fills `states` and `positions` each time. After each test
 * it is disposed, and its elements have to be unloaded before the spy goes.
 */
import { afterEach, beforeAll, beforeEach, expect, type MockInstance, test, vi } from 'vitest'
import { startEngine } from '#host/testing/start_engine.ts'
import { AudioPlayer, type AudioPlayerState } from '#packages/plumo_audio_player/index.ts'
import { files } from '#platform/files.ts'
import { finger } from '#toolkit/testing/hand.ts'

startEngine()
const pop = '/temporary/audio players/pop #1.m4a' // lasts 0.9 s
const music = new URL('/assets/sample/music/track_1.m4a', location.href).href

let player: AudioPlayer
let states: (AudioPlayerState | null)[]
let positions: number[]
let play: MockInstance<HTMLMediaElement['play']>
/** All that the test has played. */
const elements = () => play.mock.contexts as HTMLMediaElement[]

beforeAll(async () => {
  const sound = await fetch('/assets/sample/sounds/pop.m4a')
  await files.write(pop, new Uint8Array(await sound.arrayBuffer()))
  await finger.tap(100, 100)
})

beforeEach(() => {
  play = vi.spyOn(HTMLMediaElement.prototype, 'play')
  player = new AudioPlayer()
  states = []
  positions = []
  player.state.listen((state) => states.push(state))
  player.position.subscribe((position) => positions.push(position))
})

afterEach(async () => {
  player.dispose()
  // `paused` alone would also accept an element that still loads. One whose `src` is removed
  // before `load()` goes back to `NETWORK_EMPTY`.
  const isEmpty = ({ paused, networkState }: HTMLMediaElement) =>
    paused && networkState === HTMLMediaElement.NETWORK_EMPTY
  await expect.poll(() => elements().every(isEmpty)).toBe(true)
  vi.restoreAllMocks()
})

/**
 * The state `PLAYING` would not prove it: that comes even for a file that has gone.
 */
const isPlaying = () => expect.poll(() => positions.at(-1)).toBeGreaterThan(0)

test('a file of the phone plays to its end, and again', async () => {
  const durations: number[] = []
  player.duration.subscribe((duration) => durations.push(duration))
  for (let time = 0; time < 2; time++) {
    await player.play(pop, { isLocal: true })
    await expect.poll(() => player.state.value).toBe('COMPLETED')
  }
  expect(states).toEqual(['PLAYING', 'COMPLETED', 'PLAYING', 'COMPLETED'])
  // Each play makes a new element, whose 0.9 s are told as 900. Its listeners end before it is
  // unloaded, so no other duration follows.
  expect(durations).toEqual([900, 900])
  expect(positions.at(-1)).toBe(900)
})

test('what plays can be looped, until it is stopped', async () => {
  await player.play(pop, { isLocal: true })
  await player.loop()
  // A position below the one before it, such as 100 after 800, means a new round. The first is
  // compared with 0, and so never counts.
  const hasBegunAgain = () =>
    positions.some((position, index) => position < (positions[index - 1] ?? 0))
  await expect.poll(hasBegunAgain).toBe(true)
  await expect.poll(() => positions.length).toBeGreaterThan(4)
  await player.stop()
  // Emptied only after the stop: any position that comes during the next 400 ms is one too many.
  positions.length = 0
  await new Promise((resolve) => setTimeout(resolve, 400))
  expect(states).toEqual(['PLAYING', 'STOPPED'])
  expect(positions).toEqual([])
})

test('a new sound takes the place of one that still loads, in its own player only', async () => {
  const other = new AudioPlayer()
  await other.play(music)
  await player.play(music)
  await player.play(pop, { isLocal: true })
  // Without the loop, the short sound could be over, and so paused, before the elements are
  // compared.
  await player.loop()
  await isPlaying()
  expect(elements().map(({ paused }) => paused)).toEqual([false, true, false])
  other.dispose()
})

test.each([
  { what: 'has gone', url: '/temporary/audio players/gone.m4a', isLocal: true },
  { what: 'is no sound', url: new URL('/package.json', location.href).href, isLocal: false },
])('a sound that $what is reported once', async ({ url, isLocal }) => {
  const errors: string[] = []
  player.errors.subscribe((error) => errors.push(error))
  await player.play(url, { isLocal })
  await expect.poll(() => errors).toEqual([expect.stringContaining(url)])
  expect(states).toEqual(['PLAYING', 'STOPPED'])
})

test('a sound that the browser refuses starts with the next touch, unless it was stopped', async () => {
  const refusal = new DOMException('nobody has touched this page', 'NotAllowedError')
  play.mockRejectedValueOnce(refusal)
  await player.play(music)
  // Ends the wait for a touch, too: the listener for `pointerup` goes with the sound's signal.
  await player.stop()
  play.mockRejectedValueOnce(refusal)
  await player.play(pop, { isLocal: true })
  await new Promise((resolve) => setTimeout(resolve, 300))
  expect(positions).toEqual([])

  await finger.tap(100, 100)
  await isPlaying()
  // Two refused calls, and one from the tap. Had the stopped music still waited for the touch,
  // there would be four.
  expect(play).toHaveBeenCalledTimes(3)
})
