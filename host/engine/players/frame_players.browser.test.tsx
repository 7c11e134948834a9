/*
 * Drives the frame players through the same bridge as the app, in a real browser with a running
 * engine. Films are written to files first; each test then opens a player of its own, compares its
 * stills by size and colours, and checks the events it reports. Subscribing is a separate step, so
 * that a test can let things happen before anyone listens. Each test disposes of its player at the
 * end.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest'
import { withLateClock } from '#host/engine/media/testing/changed_film.ts'
import { colourFilm, look } from '#host/engine/media/testing/colour_film.ts'
import { drawVideo } from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { bridgeToHost } from '#platform/bridge.ts'
import { eventChannel } from '#platform/event_channel.ts'
import { files } from '#platform/files.ts'
import { framePlayerChannel, framePlayerEvents } from '#platform/frame_player.ts'
import { Float64 } from '#platform/standard_codec.ts'
import { finger } from '#toolkit/testing/hand.ts'

startEngine()
const path = '/temporary/frame players/film.mp4'
const player = bridgeToHost(framePlayerChannel)

beforeAll(async () => {
  await files.write(path, await colourFilm(3))
  // Browsers let a page play sound only after a touch; without one, MediaPlayer would mute the
  // video and start it again.
  await finger.tap(100, 100)
})

// Gives the other tests the real readyState back after the one that replaces it.
afterEach(() => vi.restoreAllMocks())

async function open(uri: string) {
  const { textureId } = await player.create({ uri })
  const events: unknown[] = []
  const listen = () =>
    eventChannel(framePlayerEvents(textureId)).subscribe({
      next: (event) => events.push(event),
      // Errors join the same list as text, so a test can check their place among the events.
      error: (error) => events.push(String(error)),
    })
  const still = async () => {
    const picture = await player.dumpNextFrame({ textureId })
    return picture && look(picture)
  }
  return { textureId, still, events, listen }
}

test('a player tells what happened before the app listened, and gives the picture of now', async () => {
  const { textureId, still, events, listen } = await open(`file://${path}`)
  expect(await still()).toBe('160 × 320, white and red')
  const listening = listen()
  // There may be several reports before the whole film is loaded.
  await expect.poll(() => events).toContainEqual({ event: 'bufferingUpdate', values: [[0, 3000]] })
  expect(events[0]).toEqual({ event: 'initialized', duration: 3000, width: 160, height: 320 })

  // Not awaited yet, so that the still is asked for right after the seek and has to wait for the
  // new frame. The player aims at 1.99999 seconds, just short of the next second.
  const seek = player.seekTo({ textureId, location: 1999 })
  expect(await still()).toBe('160 × 320, white and lime')
  await seek
  await player.setLooping({ textureId, looping: false })
  await player.setVolume({ textureId, volume: new Float64(1) })
  await player.play({ textureId })
  await expect.poll(() => events).toContainEqual({ event: 'completed' })
  expect(await player.position({ textureId })).toBe(3000)
  expect(await still()).toBe('160 × 320, white and blue')
  listening.unsubscribe()
  await player.dispose({ textureId })
  // The player is no longer known by then, and the answer is null rather than an error.
  expect(await still()).toBe(null)
})

test('a player tells of a film before it tells what is loaded, also on a busy machine', async () => {
  // There the first frame comes after the metadata.
  const { HAVE_METADATA } = HTMLMediaElement
  // With this state, loadedmetadata does not prepare the player, which then has to wait for
  // loadeddata.
  vi.spyOn(HTMLMediaElement.prototype, 'readyState', 'get').mockReturnValue(HAVE_METADATA)
  const { textureId, events, listen } = await open(`file://${path}`)
  const listening = listen()
  await expect.poll(() => events).toContainEqual({ event: 'bufferingUpdate', values: [[0, 3000]] })
  expect(events[0]).toMatchObject({ event: 'initialized' })
  listening.unsubscribe()
  await player.dispose({ textureId })
})

test('a film whose clock starts late begins with 0', async () => {
  const late = '/temporary/frame players/late.mkv'
  const paint = (context: OffscreenCanvasRenderingContext2D, time: number) => {
    context.fillStyle = time < 1 ? 'red' : 'lime'
    context.fillRect(0, 0, 160, 80)
  }
  const film = await drawVideo({ width: 160, height: 80, seconds: 2, paint, isLoud: () => true })
  await files.write(late, await withLateClock(film))

  const { textureId, still, events, listen } = await open(`file://${late}`)
  expect(await still()).toBe('160 × 80, red and red')
  expect(await player.position({ textureId })).toBe(0)
  const listening = listen()
  // A precision of -2 allows a difference of less than 50 milliseconds.
  const isPrepared = { event: 'initialized', duration: expect.closeTo(2000, -2) }
  await expect.poll(() => events[0]).toMatchObject(isPrepared)
  await player.seekTo({ textureId, location: 1500 })
  expect(await still()).toBe('160 × 80, lime and lime')
  // The app counts from the film's own beginning: MediaPlayer adds the start of the clock to a
  // seek and subtracts it from the position.
  expect(await player.position({ textureId })).toBe(1500)
  listening.unsubscribe()
  await player.dispose({ textureId })
})

test('a film that cannot be played is an error among the events', async () => {
  const { textureId, still, events, listen } = await open(
    'file:///temporary/frame players/gone.mp4',
  )
  // The failure answers the waiting still with null. Only then does the test listen, so the error
  // must have been kept for it.
  expect(await still()).toBe(null)
  listen()
  await expect.poll(() => events).toEqual([expect.stringContaining('gone.mp4 cannot be played')])
  await player.dispose({ textureId })
})
