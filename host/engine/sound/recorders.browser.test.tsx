/*
 * Records from the browser's microphone through `PlumoRecord` and the engine, then checks the
 * answers, the files and which tracks are still open. The spy on `getUserMedia` has to be there
 * before `init`, which opens the microphone; its results lead `liveTracks` to the streams that
 * were handed out. Each test begins with a recorder that is ready and collects its answers in
 * `responses`. Afterwards the recorder is disposed, and no track may be left live.
 */
import { AudioSampleSink } from 'mediabunny'
import { firstValueFrom } from 'rxjs'
import { afterEach, beforeEach, expect, type MockInstance, test, vi } from 'vitest'
import { readFilm } from '#host/engine/media/film_file.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { PlumoRecord, type RecordResponse } from '#packages/plumo_record/index.ts'
import { bridgeToHost } from '#platform/bridge.ts'
import { files } from '#platform/files.ts'
import { recorderChannel } from '#platform/voice_recorder.ts'

startEngine()

let recorder: PlumoRecord
let responses: RecordResponse[]
let microphone: MockInstance<MediaDevices['getUserMedia']>

beforeEach(async () => {
  microphone = vi.spyOn(navigator.mediaDevices, 'getUserMedia')
  recorder = new PlumoRecord()
  responses = []
  recorder.response.subscribe((response) => responses.push(response))
  // Subscribes before `init` is called, so that the answer cannot be missed.
  const isReady = firstValueFrom(recorder.initialized)
  recorder.init()
  expect(await isReady).toBe(true)
})
afterEach(async () => {
  recorder.dispose()
  await expect.poll(liveTracks).toEqual([])
  vi.restoreAllMocks()
})

const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time))
const hears = (...messages: RecordResponse['msg'][]) =>
  expect.poll(() => responses.map(({ msg }) => msg)).toEqual(messages)

async function liveTracks(): Promise<MediaStreamTrack[]> {
  // A refused call is among the results as well, and must not make this fail. A call that is still
  // pending holds the answer back.
  const opened = await Promise.allSettled(microphone.mock.results.map(({ value }) => value))
  return opened
    .flatMap((outcome) => (outcome.status === 'fulfilled' ? outcome.value.getTracks() : []))
    .filter(({ readyState }) => readyState === 'live')
}

async function unplugMicrophone() {
  for (const track of await liveTracks()) {
    track.stop()
    // `stop()` fires no `ended` event by itself. The engine needs it twice: to forget the shared
    // microphone, and to end a running recording.
    track.dispatchEvent(new Event('ended'))
  }
}

/** The length of a recording, its loudest moment, and the seconds in which it beeps. */
async function listenTo(path: string) {
  return readFilm(path, async (film) => {
    const track = await film.getPrimaryAudioTrack()
    if (!track) throw new Error(`${path} is silent`)
    let loudest = 0
    const beeps = new Set<number>()
    // Begins at 0.5 s: what sounds earlier counts neither as loudness nor as a beep.
    for await (const sample of new AudioSampleSink(track).samples(0.5)) {
      const wave = new Float32Array(sample.numberOfFrames)
      sample.copyTo(wave, { planeIndex: 0, format: 'f32-planar' })
      const peak = Math.max(...wave)
      // Samples at 1.02 s and 1.04 s both give 1, so a beep that spans several samples within a
      // second counts once.
      if (peak > 0.3) beeps.add(Math.floor(sample.timestamp))
      loudest = Math.max(loudest, peak)
      // Decoded samples keep their memory until they are closed.
      sample.close()
    }
    return { duration: await film.computeDuration(), loudest, beeps: beeps.size }
  })
}

test('each recording is a file of its own, as long as the button was held', async () => {
  const amplitudes: number[] = []
  recorder.amplitude.subscribe((amplitude) => amplitudes.push(amplitude))
  // Held until so many tenths of a second have been heard, and the beep that comes once a second.
  for (const [tenths, loudness] of [
    [15, 0.3],
    [7, 0],
  ] as const) {
    responses.length = 0
    amplitudes.length = 0
    const pressed = performance.now()
    recorder.start()
    await hears('onStart')
    await expect.poll(() => amplitudes.length).toBeGreaterThanOrEqual(tenths)
    await expect.poll(() => Math.max(...amplitudes)).toBeGreaterThanOrEqual(loudness)
    recorder.stop()
    await hears('onStart', 'onStop')
    const held = performance.now() - pressed

    const end = responses[1]
    if (end?.msg !== 'onStop') throw new Error('there is no recording')
    const { duration, loudest } = await listenTo(end.path)
    // The app is told whole seconds: 1.6 s becomes 1.
    expect(end.audioTimeLength).toBe(Math.floor(duration))
    // Amplitudes come about every 100 ms, so 15 of them ask for more than 1.4 s of sound, and 7
    // for more than 0.6 s.
    expect(duration).toBeGreaterThan(tenths / 10 - 0.1)
    expect(duration).toBeLessThan(held / 1000 + 0.1)
    expect(loudest).toBeGreaterThanOrEqual(loudness)
  }
})

test('a browser without idle callbacks records, too', async () => {
  const { requestIdleCallback } = window
  // The end of a recording waits in `whenFree` for a moment when the page is idle, which has to
  // come without this function, too.
  Reflect.deleteProperty(window, 'requestIdleCallback')
  try {
    const sound = firstValueFrom(recorder.amplitude)
    recorder.start()
    await sound
    recorder.stop()
    await hears('onStart', 'onStop')
  } finally {
    // The other tests share this window, so it is put back even after a failure.
    window.requestIdleCallback = requestIdleCallback
  }
})

test('a page that is busy misses nothing', async () => {
  recorder.start()
  await hears('onStart')
  const end = performance.now() + 4000
  // Blocks the page's thread: none of its timers or events run for four seconds, while the beeps
  // go on.
  while (performance.now() < end);
  recorder.stop()
  await hears('onStart', 'onStop')
  const recording = responses[1]
  if (recording?.msg !== 'onStop') throw new Error('there is no recording')
  expect((await listenTo(recording.path)).beeps).toBeGreaterThanOrEqual(3)
})

async function recordings(): Promise<string[]> {
  return (await files.list('/temporary')).filter((name) => name.startsWith('voice_'))
}

test('calls out of order are refused', async () => {
  const before = await recordings()
  // Goes around `PlumoRecord`, so that each refusal of the host is seen as a rejected call. The
  // `id` is new, and unknown to the host until `init`.
  const host = bridgeToHost(recorderChannel)
  const id = crypto.randomUUID()
  const init = () => host.init({ init: 'init', id })
  const start = () => host.start({ start: 'start', id })
  const stop = () => host.stop({ stop: 'stop', id })
  await expect(start()).rejects.toThrow()
  await init()
  await expect(init()).rejects.toThrow()
  await expect(stop()).rejects.toThrow()
  await start()
  await expect(start()).rejects.toThrow()
  await stop()
  await expect(stop()).rejects.toThrow()
  // One file for the one start that was accepted; the refused ones leave none.
  await expect.poll(recordings).toHaveLength(before.length + 1)
  await host.stopPlay({ id })
  await expect(start()).rejects.toThrow()
})

test('a microphone that is refused ends the recording, which is told once', async () => {
  const before = await recordings()
  // Makes the engine forget the open microphone. Otherwise the recording would share it, and never
  // meet the refusal below.
  await unplugMicrophone()
  microphone.mockRejectedValueOnce(new DOMException('', 'NotAllowedError'))
  recorder.start()
  await hears('onError')
  recorder.stop()
  // Leaves time for a second answer, which would be wrong: the recording had already ended when
  // `stop` was called.
  await pause(200)
  await hears('onError')
  expect(await recordings()).toEqual(before)

  // The failure has put the recorder back to `ready`, so it can record again without another
  // `init`.
  const sound = firstValueFrom(recorder.amplitude)
  recorder.start()
  await sound
  recorder.stop()
  await hears('onError', 'onStart', 'onStop')
})

test('a recording ends when the phone takes the microphone away, and is kept', async () => {
  // The second round shows that a microphone that was taken away is opened anew.
  for (let recording = 0; recording < 2; recording++) {
    responses.length = 0
    const sound = firstValueFrom(recorder.amplitude)
    recorder.start()
    await sound
    await unplugMicrophone()
    await hears('onStart', 'onStop')
    const end = responses[1]
    if (end?.msg !== 'onStop') throw new Error('there is no recording')
    expect((await listenTo(end.path)).duration).toBeGreaterThan(0)
  }
})

test('a recording that ends before the microphone has opened is answered at once', async () => {
  let allow = () => {}
  const allowed = new Promise<void>((resolve) => {
    allow = resolve
  })
  await unplugMicrophone()
  // Holds the request back, like a permission prompt that nobody has answered yet.
  microphone.mockImplementationOnce(async () => {
    await allowed
    return navigator.mediaDevices.getUserMedia({ audio: true })
  })
  recorder.start()
  recorder.stop()
  await hears('onError')
  allow()
  // Three calls: that of `init`, the one held back, and the one it makes itself, which passes
  // through the spy as well.
  await expect.poll(() => microphone.mock.settledResults.length).toBe(3)
  // The microphone that opens too late has no user left, and is stopped as soon as it is there.
  await expect.poll(liveTracks).toEqual([])
})

test('a recorder that is ready keeps the microphone open between recordings', async () => {
  for (let recording = 0; recording < 2; recording++) {
    responses.length = 0
    const sound = firstValueFrom(recorder.amplitude)
    recorder.start()
    await sound
    recorder.stop()
    await hears('onStart', 'onStop')
  }
  // The call made by `init` is the only one: the recorder stays a user of the shared microphone,
  // so its count does not fall to zero between recordings.
  expect(microphone).toHaveBeenCalledTimes(1)
  const [track] = await liveTracks()
  expect(track?.getSettings()).toMatchObject({ autoGainControl: false, noiseSuppression: false })
})

test('a recorder that is disposed lets go of the microphone', async () => {
  recorder.start()
  await hears('onStart')
  recorder.dispose()
  // The recorder and its running recording each hold the microphone; the track stops only when
  // both have let go.
  await expect.poll(liveTracks).toEqual([])
})
