import { beforeAll, expect, test } from 'vitest'
import { framePlayerChannel, framePlayerEvents } from '#host/engine/engine_channels.ts'
import { colourFilm, look } from '#host/engine/media/testing/colour_film.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { eventChannel } from '#platform/event_channel.ts'
import { files } from '#platform/files.ts'
import { MethodChannel } from '#platform/method_channel.ts'
import { finger } from '#toolkit/testing/hand.ts'

startEngine()
const path = '/temporary/frame players/film.mp4'
const channel = new MethodChannel(framePlayerChannel)

beforeAll(async () => {
  await files.write(path, await colourFilm(3))
  await finger.tap(100, 100)
})

async function open(uri: string) {
  const { textureId } = await channel.invokeMethod<{ textureId: number }>('create', { uri })
  const call = (method: string, values = {}) =>
    channel.invokeMethod<never>(method, { textureId, ...values })
  const events: unknown[] = []
  const listen = () =>
    eventChannel(framePlayerEvents + textureId).subscribe({
      next: (event) => events.push(event),
      error: (error) => events.push(String(error)),
    })
  return { call, events, listen }
}

test('a player tells what happened before the app listened, and gives the picture of now', async () => {
  const { call, events, listen } = await open(`file://${path}`)
  expect(await look(await call('dumpNextFrame'))).toBe('160 × 320, white and red')
  const listening = listen()
  await expect
    .poll(() => [events[0], events.at(-1)]) // it may be loaded in several steps
    .toEqual([
      { event: 'initialized', duration: 3000, width: 160, height: 320 },
      { event: 'bufferingUpdate', values: [[0, 3000]] },
    ])

  const seek = call('seekTo', { location: 1999 })
  expect(await look(await call('dumpNextFrame'))).toBe('160 × 320, white and lime')
  await seek
  await call('setLooping', { looping: false })
  await call('setVolume', { volume: 1 })
  await call('play')
  await expect.poll(() => events.at(-1), { timeout: 5000 }).toEqual({ event: 'completed' })
  expect(await call('position')).toBe(3000)
  expect(await look(await call('dumpNextFrame'))).toBe('160 × 320, white and blue')
  listening.unsubscribe()
  await call('dispose')
  expect(await call('dumpNextFrame')).toBe(null)
})

test('a film that cannot be played is an error among the events', async () => {
  const { call, events, listen } = await open('file:///temporary/frame players/gone.mp4')
  expect(await call('dumpNextFrame')).toBe(null)
  listen()
  await expect.poll(() => events).toEqual([expect.stringContaining('gone.mp4 cannot be played')])
  await call('dispose')
})
