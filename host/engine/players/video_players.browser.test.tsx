/*
 * Drives the video players through their platform channel and checks what they report, where they
 * stand and which pixels they show. `open` creates a player and starts a list for it in `reports`;
 * the channel's handler fills that list, and `hears` polls its end. A spy on the frame callbacks
 * gives the tests the `<video>` elements, which no call returns. The five-second film is red,
 * lime, blue, yellow and magenta, one second each, so a colour tells the position. After each test
 * the players are disposed of and their elements must have become empty.
 */
import {
  ALL_FORMATS,
  BufferSource,
  BufferTarget,
  Conversion,
  HlsOutputFormat,
  Input,
  MpegTsOutputFormat,
  Output,
  PathedTarget,
} from 'mediabunny'
import {
  afterEach,
  beforeAll,
  beforeEach,
  expect,
  type MockInstance,
  onTestFinished,
  test,
  vi,
} from 'vitest'
import { cdp } from 'vitest/browser'
import { colourFilm, look } from '#host/engine/media/testing/colour_film.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'
import { MethodChannel } from '#platform/method_channel.ts'
import { textureCanvas } from '#platform/textures.ts'
import { videoPlayerChannel } from '#platform/video_player.ts'
import { finger } from '#toolkit/testing/hand.ts'

startEngine()
const folder = '/temporary/video players'
/**
 * In a URL an unescaped "#" would begin the fragment and cut the name short, so this path also
 * tests the escaping.
 */
const film = `${folder}/5 s #1.mp4`
const live = 1

/** The reports on each player, by its texture. */
const reports = new Map<number, string[]>()
/**
 * Serves both directions: the tests call the players on it, and its handler receives their
 * reports.
 */
const channel = new MethodChannel(videoPlayerChannel)
let frameCalls: MockInstance<HTMLVideoElement['requestVideoFrameCallback']>
/** All that the test has played. */
const elements = () => frameCalls.mock.contexts as HTMLVideoElement[]

// A report becomes one line of its method and its values without the texture: `{ textureId, what:
// 1, extra: '0' }` on "onEvent" is kept as "onEvent 1 0". Reports on a texture without a list are
// dropped.
beforeAll(async () => {
  channel.setMethodCallHandler(({ method, arguments: report }) => {
    const [text] = report as [string]
    const { textureId, ...values } = JSON.parse(text)
    reports.get(textureId)?.push([method, ...Object.values(values)].join(' '))
  })
  await files.write(film, await colourFilm(5))
  // Browsers may refuse sound to a page that nobody has touched.
  await finger.tap(100, 100)
})

beforeEach(() => {
  frameCalls = vi.spyOn(HTMLVideoElement.prototype, 'requestVideoFrameCallback')
})

// Some tests have disposed of their players already; a second "dispose" finds no film and is
// answered all the same. The elements are read from the spy, so they are checked before the mocks
// are restored.
afterEach(async () => {
  for (const textureId of reports.keys()) {
    await call('dispose', { textureId })
    expect(textureCanvas(textureId)).toBe(undefined)
  }
  reports.clear()
  const isEmpty = ({ paused, networkState }: HTMLMediaElement) =>
    paused && networkState === HTMLMediaElement.NETWORK_EMPTY
  // An element whose source was removed gets to this state only some time after `load`, hence the
  // poll.
  await expect.poll(() => elements().every(isEmpty)).toBe(true)
  vi.restoreAllMocks()
})

/**
 * Where there is no result the answer is the bare text "OK", which is not JSON and must not be
 * parsed.
 */
async function call(method: string, values: object) {
  const answer = await channel.invokeMethod<string>(method, JSON.stringify(values))
  return answer === 'OK' ? undefined : JSON.parse(answer)
}

/**
 * Resolves when "prepare" has been answered, which does not mean that the film has loaded: for
 * that, wait with `hears`. The list must exist before "prepare", or the first reports would be
 * lost.
 */
async function open(url: string, type = 0): Promise<number> {
  const { textureId } = await call('create', { url, type, streamId: url, enterType: 0 })
  reports.set(textureId, [])
  await call('prepare', { textureId })
  return textureId
}

/** Without those on the buffer and on waiting for it, which come when they like. */
const heard = (id: number) =>
  (reports.get(id) ?? []).filter((report) => !/^(onBufferingUpdate|onEvent [67]) /.test(report))
/**
 * Compares only the newest reports, as many as are expected and in their order. What came earlier
 * does not matter, so a test that waits for the same report again has to empty the list first.
 */
const hears = (id: number, ...expected: unknown[]) =>
  expect.poll(() => heard(id).slice(-expected.length)).toEqual(expected)
const positionOf = async (textureId: number) => (await call('position', { textureId })).position

/**
 * Copies without scaling, so a source of another size than 160 × 320 would be cut off or leave an
 * empty edge.
 */
async function pictureOf(shown: number | HTMLVideoElement): Promise<string> {
  const source = shown instanceof HTMLVideoElement ? shown : textureCanvas(shown)
  const copy = new OffscreenCanvas(160, 320)
  copy.getContext('2d')?.drawImage(source as CanvasImageSource, 0, 0)
  return look(new Uint8Array(await (await copy.convertToBlob()).arrayBuffer()))
}

test('a film is shown once it is prepared, and after each seek with the exact frame', async () => {
  const textureId = await open(film)
  await hears(textureId, 'onVideoSizeChanged 160 320', 'onPrepared 5000 160 320', 'onEvent 1 0')
  await expect.poll(() => reports.get(textureId)).toContain('onBufferingUpdate 5')

  // Whole numbers as keys are listed in ascending order, however they are written. The first seek
  // leads to where the film stands already, 1999 and 2000 lie on both sides of a change of colour,
  // and 5000 is the very end, where the last frame has to stay.
  for (const [location, colour] of Object.entries({
    0: 'red',
    1999: 'lime',
    2000: 'blue',
    5000: 'magenta',
    3000: 'yellow',
  })) {
    // Otherwise the "onEvent 10 0" of the seek before would end the wait too early.
    reports.set(textureId, [])
    await call('seekTo', { textureId, location: Number(location) })
    await hears(textureId, 'onEvent 10 0')
    expect(await pictureOf(textureId)).toBe(`160 × 320, white and ${colour}`)
    expect(await positionOf(textureId)).toBe(Number(location))
  }
})

test('a film plays at its speed to the end, then from the start, and looped for ever', async () => {
  const textureId = await open(film)
  await call('setVolume', { textureId, left: 0.2, right: 0.5 })
  await call('playbackRate', { textureId, rate: 4 })
  await call('play', { textureId })
  await hears(textureId, 'onEvent 1 0', 'onCompleted')
  expect(elements()[0]?.playbackRate).toBe(4)
  expect(await positionOf(textureId)).toBe(5000)

  await call('setShouldLoop', { textureId, loop: true })
  await call('play', { textureId })
  let rounds = 0
  // A position below the last one means that the film has begun again. It stands at 5000, so the
  // restart by "play" counts as the first round and the first real loop as the second. At four
  // times the speed a round takes 1.25 seconds, long enough not to be missed between two looks.
  for (let before = 5000; rounds < 2; ) {
    const position = await positionOf(textureId)
    if (position < before) rounds += 1
    before = position
    await new Promise((resolve) => setTimeout(resolve, 50))
  }
  // A looped film does not complete: the last report is still that of the first run.
  expect(heard(textureId).slice(-2)).toEqual(['onEvent 1 0', 'onCompleted'])
})

test('films have sound after one tap, also where it is allowed for each element alone', async () => {
  const allowed = new WeakSet<HTMLMediaElement>()
  // Taken before the spies replace them on the prototype; the mocks call these to do the real
  // work.
  const { load, play } = HTMLMediaElement.prototype
  vi.spyOn(HTMLMediaElement.prototype, 'load').mockImplementation(function (
    this: HTMLMediaElement,
  ) {
    // `window.event` is set only while a listener runs, so only a `load` called directly within
    // the tap counts.
    if (window.event?.type === 'pointerup') allowed.add(this)
    load.call(this)
  })
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockImplementation(async function (
    this: HTMLMediaElement,
  ) {
    if (!this.muted && !allowed.has(this)) throw new DOMException('no tap', 'NotAllowedError')
    return play.call(this)
  })
  // The tap must come after the spies, which have to see the spare elements being loaded.
  await finger.tap(100, 100)
  // More films than a phone has players at a time.
  for (let count = 0; count < 12; count++) {
    const textureId = await open(film)
    await call('play', { textureId })
    await expect.poll(() => positionOf(textureId)).toBeGreaterThan(0)
    // A refused film would play on without sound, so progress alone proves nothing.
    expect(elements().at(-1)?.muted).toBe(false)
    await call('dispose', { textureId })
  }
})

// Both films have the same path: a cached copy of the first would show red in the second round.
test('a film that was written anew is shown as it is now', async () => {
  const path = `${folder}/written twice.mp4`
  for (const colour of ['red', 'blue'] as const) {
    await files.write(path, await colourFilm(1, colour))
    const textureId = await open(path)
    await hears(textureId, 'onEvent 1 0')
    expect(await pictureOf(textureId)).toBe(`160 × 320, white and ${colour}`)
  }
})

test('of many seeks only the last matters', async () => {
  const textureId = await open(film)
  await hears(textureId, 'onEvent 1 0')
  // Jumps about in the film: 0, 777, 1554 and so on, with 5439 wrapping to 439. All the calls are
  // sent without waiting for an answer, and 2500, in the blue second, comes last.
  const locations = Array.from({ length: 200 }, (_, index) => (index * 777) % 5000)
  await Promise.all([...locations, 2500].map((location) => call('seekTo', { textureId, location })))
  await hears(textureId, 'onEvent 10 0')
  // The report may belong to an earlier seek, so the picture is polled.
  await expect.poll(() => pictureOf(textureId)).toBe('160 × 320, white and blue')
  expect(heard(textureId).length).toBeLessThan(10)
})

test.each([
  { what: 'has gone', url: `${folder}/gone.mp4` },
  { what: 'is no film', url: new URL('/package.json', location.href).href },
  { what: 'has only sound', url: new URL('/assets/sample/sounds/pop.m4a', location.href).href },
])('a film that $what is reported once', async ({ url }) => {
  const textureId = await open(url)
  await hears(textureId, expect.stringContaining(`onError 4 ${url} cannot be played: `))
  // Looks through the whole list, so a second error, or an "onPrepared" before it, would fail the
  // test.
  expect(
    heard(textureId)
      .join()
      .match(/onError|onPrepared/g),
  ).toEqual(['onError'])
})

test('where the browser tells sizes late, a film is shown, and one without a picture fails', async () => {
  // Like WebKit.
  Object.defineProperty(HTMLVideoElement.prototype, 'videoTracks', {
    configurable: true,
    value: [],
  })
  onTestFinished(() => void Reflect.deleteProperty(HTMLVideoElement.prototype, 'videoTracks'))
  // The film loads completely while its width still reads as 0, which must not yet count as having
  // no picture.
  const size = vi.spyOn(HTMLVideoElement.prototype, 'videoWidth', 'get').mockReturnValue(0)
  const textureId = await open(film)
  await expect.poll(() => elements().at(-1)?.readyState).toBe(HTMLMediaElement.HAVE_ENOUGH_DATA)
  size.mockRestore()
  // Restoring the getter fires no event, so the test sends the one that tells of a new size.
  elements().at(-1)?.dispatchEvent(new Event('resize'))
  await expect.poll(() => heard(textureId)).toContain('onPrepared 5000 160 320')
  expect(heard(textureId).join()).not.toContain('onError')

  const sound = await open(new URL('/assets/sample/sounds/pop.m4a', location.href).href)
  await hears(sound, expect.stringContaining('it has no picture'))
})

test('a film that breaks off keeps its picture, and goes on there with a retry', async () => {
  const path = `${folder}/damaged.mp4`
  const whole = await colourFilm(5)
  // Spoils the last 30 percent of the bytes. `slice` makes a copy, so `whole` stays intact for the
  // repair below.
  await files.write(path, whole.slice().fill(0xff, whole.length * 0.7))
  const textureId = await open(path)
  // While a film plays and nothing is awaited, frames are drawn only on a canvas that is visible
  // in the page.
  document.body.append(textureCanvas(textureId) as HTMLCanvasElement)
  await hears(textureId, 'onPrepared 5000 160 320', 'onEvent 1 0')
  // Leaves the red second, so that a red picture later on would mean a fall back to the start.
  await call('seekTo', { textureId, location: 1100 })
  await hears(textureId, 'onEvent 10 0')
  await call('play', { textureId })
  await hears(textureId, expect.stringContaining('onError 3 '))
  const position = await positionOf(textureId)
  expect(position).toBeGreaterThanOrEqual(1100)
  const picture = await pictureOf(elements()[0] as HTMLVideoElement)
  expect(picture).not.toContain('red')
  await expect.poll(() => pictureOf(textureId)).toBe(picture)

  await files.write(path, whole)
  expect(await call('retry', { textureId })).toEqual({ result: true })
  // Until the repaired film has a frame, the texture must keep the old picture.
  expect(await pictureOf(textureId)).toBe(picture)
  await hears(textureId, 'onPrepared 5000 160 320', 'onEvent 1 0')
  // A busy machine leaves out pictures before the end.
  const colour = ['red', 'lime', 'blue', 'yellow', 'magenta'][Math.floor(position / 1000)]
  expect(await pictureOf(textureId)).toBe(`160 × 320, white and ${colour}`)
  expect(await positionOf(textureId)).toBe(position)
  // Nothing has failed since the first retry, so there is nothing to repeat.
  expect(await call('retry', { textureId })).toEqual({ result: false })
})

test('a film begins at its start, also after one that was to go on in its middle', async () => {
  const gone = await open(`${folder}/gone.mp4`)
  await hears(gone, expect.stringContaining('onError 4 '))
  // An element that has loaded nothing keeps this position as the start of its next film, which
  // must not reach the film opened below.
  await call('seekTo', { textureId: gone, location: 3000 })
  await call('dispose', { textureId: gone })

  const textureId = await open(film)
  await hears(textureId, 'onPrepared 5000 160 320', 'onEvent 1 0')
  expect(await pictureOf(textureId)).toBe('160 × 320, white and red')
})

test('a playlist plays as a film or, with a new address, as a live stream', async () => {
  const parts = new Map<string, BufferTarget>()
  // Called for each file of the output, the playlist and its segments; the buffers are filled by
  // the time `execute` has resolved.
  const target = new PathedTarget('film.m3u8', ({ path }) => {
    const part = new BufferTarget()
    parts.set(path, part)
    return part
  })
  const format = new HlsOutputFormat({ segmentFormat: new MpegTsOutputFormat() })
  const input = new Input({
    source: new BufferSource(await files.read(film)),
    formats: ALL_FORMATS,
  })
  const conversion = await Conversion.init({ input, output: new Output({ format, target }) })
  await conversion.execute()
  for (const [path, { buffer }] of parts) {
    await files.write(`${folder}/${path}`, new Uint8Array(buffer ?? []))
  }

  const textureId = await open(`file://${folder}/film.m3u8`)
  await hears(textureId, 'onPrepared 5000 160 320', 'onEvent 1 0')
  const { href: url } = new URL(files.url(`${folder}/film.m3u8`), location.href)
  reports.set(textureId, [])
  await call('refresh', { textureId, type: live, url, headerJsonString: '' })
  // "refresh" also starts the film. A live stream reports its first picture as 1 and also as 10,
  // though nobody has sought, and no "onPrepared" is promised here.
  await hears(textureId, 'onEvent 1 0', 'onEvent 10 0', 'onCompleted')
  expect(heard(textureId).join()).not.toContain('onPrepared')
})

test('a manifest plays, and all who come to a live clip see the same moment', async () => {
  const { href } = new URL(files.url(film), location.href)
  const manifest = { adaptationSet: [{ representation: [{ url: href }] }] }
  await hears(await open(JSON.stringify(manifest)), 'onPrepared 5000 160 320', 'onEvent 1 0')

  // The clip has been shown once, and is in its fourth second again.
  const begin = Date.now() - 8_200
  // At 8,200 ms after its beginning, a clip of 5,000 ms stands at 3,200.
  const viewers = [await open(`${href}#live=${begin}`, live)]
  await call('play', { textureId: viewers[0] })
  // By now the first viewer is a second past 3,200, so a second one who began there, and not at
  // the present moment, would be too far behind.
  await expect.poll(async () => (await positionOf(viewers[0] as number)) > 4_200).toBe(true)
  viewers.push(await open(`${href}#live=${begin}`, live))
  await call('play', { textureId: viewers[1] })
  const distance = async () => {
    const [one = 0, other = 0] = await Promise.all(viewers.map(positionOf))
    // A second viewer who still stands at 0 does not count, even when the first has just begun a
    // new round.
    return Math.abs(one - other) < 1_000 && other > 0
  }
  await expect.poll(distance).toBe(true)
  // The clip has an end, the lesson has not.
  await expect.poll(async () => (await positionOf(viewers[0] as number)) < 2_000).toBe(true)
  expect(heard(viewers[0] as number)).not.toContain('onCompleted')
})

test('a film that loads slowly tells when it waits and when it goes on', async () => {
  const limitNetwork = (downloadThroughput: number) =>
    cdp().send('Network.emulateNetworkConditions', {
      offline: false,
      latency: 0,
      downloadThroughput,
      uploadThroughput: -1,
    })
  // Runs also when the test fails, or the tests after it would load slowly too.
  onTestFinished(async () => {
    await limitNetwork(-1)
  })
  await limitNetwork(40_000)
  const textureId = await open(new URL('/assets/sample/clips/clip_05.mp4', location.href).href)
  await call('play', { textureId })
  // Read from the full list, as `heard` leaves out the events 6 and 7.
  await expect.poll(() => reports.get(textureId)).toContain('onEvent 6 0')
  await limitNetwork(-1)
  await expect.poll(() => reports.get(textureId)).toContain('onEvent 7 0')
})

test('players may go before they are ready, and twice', async () => {
  for (let time = 0; time < 30; time += 1) {
    const textureId = await open(film)
    // Every other player is also told to play, so "dispose" meets both kinds. The second "dispose"
    // comes after the test, from `afterEach`.
    if (time % 2) await call('play', { textureId })
    await call('dispose', { textureId })
    expect(await call('position', { textureId })).toMatchObject({ position: 0 })
  }
})

test('a film whose sound the browser refuses plays silently until the next touch', async () => {
  const refusal = new DOMException('nobody has touched this page', 'NotAllowedError')
  // Refuses only the first call: the silent attempt after it reaches the real `play`.
  vi.spyOn(HTMLMediaElement.prototype, 'play').mockRejectedValueOnce(refusal)
  const textureId = await open(film)
  // Without the loop the film could end before the tap, and would then be paused for another
  // reason.
  await call('setShouldLoop', { textureId, loop: true })
  await call('play', { textureId })
  await expect.poll(() => positionOf(textureId)).toBeGreaterThan(100)
  const [video] = elements()
  expect(video?.muted).toBe(true)

  await finger.tap(100, 100)
  expect(video).toMatchObject({ muted: false, paused: false })
  expect(heard(textureId).join()).not.toContain('onError')
})
