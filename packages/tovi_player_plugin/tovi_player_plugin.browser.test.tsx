/*
 * Plays a generated film of three seconds through the running engine, and follows the controller's
 * value and the canvas on the page. The second test covers the ways in which `initialize` resolves
 * with false.
 */
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { colourFilm, look } from '#host/engine/media/testing/colour_film.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { VideoPlayer, VideoPlayerController } from '#packages/tovi_player_plugin/index.ts'
import { files } from '#platform/files.ts'

startEngine()
const path = '/temporary/tovi player/film.mp4'

test('a film plays as soon as it can, gives a picture of each place, and ends', async () => {
  await files.write(path, await colourFilm(3))
  const controller = new VideoPlayerController(path)
  const root = createRoot(document.body.appendChild(document.createElement('div')))
  root.render(<VideoPlayer controller={controller} />)
  // Without a texture the controller answers null itself and does not ask the host.
  expect(await controller.dumpNextFrame()).toBe(null)
  // Only noted in the value for now; the `initialized` event starts the film.
  controller.play()
  expect(await controller.initialize()).toBe(true)
  expect(controller.value.value).toMatchObject({
    duration: 3000,
    size: { width: 160, height: 320 },
  })
  await expect.poll(() => document.querySelector('canvas')?.width).toBe(160)
  await expect.poll(() => controller.value.value.position).toBeGreaterThan(0)

  controller.pause()
  await controller.seekTo(1999)
  expect(await look((await controller.dumpNextFrame()) ?? new Uint8Array())).toContain('lime')
  // Places outside the film are moved to its nearest end: -1000 becomes 0, and 90000 becomes 3000.
  await controller.seekTo(-1000)
  expect(await controller.position()).toBe(0)
  await controller.seekTo(90_000)
  expect(controller.value.value).toMatchObject({ position: 3000, isPlaying: false })

  // Leaves half a second to play, after which the `completed` event clears `isPlaying` and sets
  // the position to the duration.
  await controller.seekTo(2500)
  controller.play()
  await expect.poll(() => controller.value.value.isPlaying).toBe(false)
  expect(controller.value.value.position).toBe(3000)
  controller.dispose()
  // Disposing resets `textureId` to null, and the component then renders nothing.
  await expect.poll(() => document.querySelector('canvas')).toBe(null)
  root.unmount()
})

test('waiting for a film ends also where it cannot be played or is no longer wanted', async () => {
  const gone = new VideoPlayerController('/temporary/tovi player/gone.mp4')
  expect(await gone.initialize()).toBe(false)
  expect(gone.value.value.errorDescription).toContain('gone.mp4 cannot be played')
  gone.dispose()

  const left = new VideoPlayerController(path)
  const spoken = vi.fn()
  const initialized = left.initialize()
  // Comes while `initialize` still awaits the host's greeting, so no player is created. The
  // listener is added afterwards so that it does not hear the reset made by `dispose` itself.
  left.dispose()
  left.value.listen(spoken)
  expect(await initialized).toBe(false)
  expect(spoken).not.toHaveBeenCalled()
})
