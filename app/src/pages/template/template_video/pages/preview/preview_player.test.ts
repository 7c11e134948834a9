/*
 * Checks how `PreviewPlayer` orders its calls and which reported times it believes. The player
 * talks over a linked pair to a host whose answers each test writes itself, so a test decides when
 * a call ends and what the engine claims.
 */
import { expect, test } from 'vitest'
import { PreviewPlayer } from '#app/pages/template/template_video/pages/preview/preview_player.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { appService, rpcService, serveAppCalls } from '#platform/rpc.ts'
import { PreviewCallbackChannel } from '#proto/gen/preview_pb.js'
import { MvPreviewChannel } from '#proto/gen/template_preview_pb.js'

const [app, host] = linkPair()
connectHost(app)
/**
 * Sends reports from the side of the host, as the engine does during playback.
 */
const { onPlayTimeUpdate } = appService(PreviewCallbackChannel, host)

const load = async () => {}

test('a preview starts at the time that the user chose while it was opening', async () => {
  const calls: unknown[] = []
  serveAppCalls(host, [
    rpcService(MvPreviewChannel, {
      createPreview: () => {
        calls.push('created')
        return { texture: 1n }
      },
      seekTo: ({ time }) => {
        calls.push(time)
      },
    }),
  ])
  const player = new PreviewPlayer()
  await player.open(90, 160, async () => {
    // The preview counts as closed until `load` has ended, so the time is only stored. `open` then
    // seeks to it, and 7500 milliseconds reach the host as 7.5 seconds.
    player.seekTo(7500)
    calls.push('loaded')
  })
  await expect.poll(() => calls).toEqual(['created', 'loaded', 7.5])
})

test('a second tap undoes the first, however quickly it comes', async () => {
  let isPlaying = true
  serveAppCalls(host, [
    rpcService(MvPreviewChannel, {
      createPreview: () => ({ texture: 1n }),
      isPlaying: () => ({ value: isPlaying }),
      play: () => {
        isPlaying = true
      },
      pause: () => {
        isPlaying = false
      },
    }),
  ])
  const player = new PreviewPlayer()
  await player.open(90, 160, load)
  // Both calls wait in one queue: the first finds the film playing and pauses it, the second finds
  // it paused and plays it.
  await Promise.all([player.playOrPause(), player.playOrPause()])
  await expect.poll(() => isPlaying).toBe(true)
  expect(player.isPlaying.value).toBe(true)
})

test('a seek counts until the preview plays, whatever time the phone reports', async () => {
  let takeSeek = () => {}
  serveAppCalls(host, [
    rpcService(MvPreviewChannel, {
      createPreview: () => ({ texture: 1n }),
      seekTo: () =>
        new Promise<void>((resolve) => {
          // Kept for the test, which thereby decides when the seek ends.
          takeSeek = resolve
        }),
      play: () => {},
    }),
  ])
  const player = new PreviewPlayer()
  await player.open(90, 160, load)
  player.seekTo(3000)
  expect(player.position.value).toBe(3000)
  await onPlayTimeUpdate({ time: 0.5 })
  expect(player.position.value).toBe(3000)
  takeSeek()
  // Lets the answer to the seek arrive. From here only `isHeld` keeps the reported 2970 from
  // replacing 3000.
  await new Promise((resolve) => setTimeout(resolve))
  // The beginning of the frame that is shown.
  await onPlayTimeUpdate({ time: 2.97 })
  expect(player.position.value).toBe(3000)
  // Playing ends the hold, so the next report of 3.5 seconds counts.
  player.play()
  await onPlayTimeUpdate({ time: 3.5 })
  expect(player.position.value).toBe(3500)
})
