/*
 * Checks that the preview keeps up with the project and the playhead when the engine answers late
 * or reports early. Tests that need an engine connect a fake one over a new linked pair, and its
 * handlers record calls or read the app's state at the moment of the call. The store is shared, so
 * a test opens its own project before it acts on the preview.
 */
import { expect, test, vi } from 'vitest'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import {
  isAtEnd,
  isFollowingPreview,
  pauseHere,
  playOrPauseVideo,
  updatePreview,
} from '#app/pages/video_editor/editing/preview_control.ts'
import { rollBackAction } from '#app/pages/video_editor/editing/roll_back.ts'
import { newVideoProject } from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import {
  updateCurrentTime,
  updateIsPlayingAction,
  updateTexture,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { realCurrentTime } from '#app/pages/video_editor/project/video_editor_time.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { store } from '#app/redux/store.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { rpcService, serveAppCalls } from '#platform/rpc.ts'
import { changed } from '#proto/changed.ts'
import { VideoEditorChannel } from '#proto/gen/video_editor_pb.js'

vi.mock('#app/components/standard/standard_toast_widget.tsx')
// Keeps updatePreview() from making a real cover once the preview is up.
vi.mock('#app/pages/video_editor/cover/cover.ts', () => ({
  prepareCover: async () => {},
  showCover: async () => {},
}))
vi.mock('#app/utils/ui_pixel.ts', () => ({ pt2px: (value: number) => value }))

test('the visible preview has the project, even if its format was changed and reset', async () => {
  /** The projects by texture. Only the newest preview receives what is sent. */
  const previews = new Map<bigint, string>()
  let last = 0n
  // Read at each call, so replacing it later holds back only the previews created after that.
  let answer = Promise.resolve()
  const [app, host] = linkPair()
  connectHost(app)
  serveAppCalls(host, [
    rpcService(VideoEditorChannel, {
      clearAllAE2EffectOnMainTrack: () => {},
      updateVideoProject({ title, videoWidth }) {
        // A Map keeps insertion order, so the last key is the newest preview, whether or not it is
        // the one on screen.
        const running = [...previews.keys()].at(-1)
        if (running !== undefined) previews.set(running, `${title} ${videoWidth}`)
      },
      async createPreview() {
        last += 1n
        // Kept apart from the counter, which may move on during the wait below.
        const texture = last
        previews.set(texture, '')
        await answer
        return { texture }
      },
      release({ texture }) {
        previews.delete(texture)
      },
      pause: () => {},
      seekTo: () => {},
    }),
  ])
  const seen = () => previews.get(BigInt(store.getState().videoPageState.texture))

  newVideoProject(changed(sampleProject([{ seconds: 4 }]), { title: '一', videoWidth: 720 }))
  await updatePreview()
  expect(seen()).toBe('一 720')

  let create = () => {}
  answer = new Promise((resolve) => {
    create = resolve
  })
  const change = updatePreview(PhotoGenerateScaleType.LANDSCAPE_SCALE)
  await expect.poll(() => previews.size).toBe(2)
  // The format is undone while the second preview is pending. Whatever is sent now reaches that
  // one, and the first, still on screen, misses the new title.
  await rollBackAction()
  await changeProject((project) => changed(project, { title: '二' }))
  create()
  await change
  // The second preview was released as no longer wanted, and the first received the project again.
  expect([...previews.values()]).toEqual(['二 720'])
  expect(seen()).toBe('二 720')
})

test('an action at the playhead uses the time of the tap, even if the engine is slow', async () => {
  const calls: unknown[] = []
  const [app, host] = linkPair()
  connectHost(app)
  serveAppCalls(host, [
    rpcService(VideoEditorChannel, {
      // Never answers, so the checks below hold without the engine having paused.
      pause: () => new Promise<undefined>(() => calls.push('pause')),
      seekTo: ({ time }) => void calls.push(time),
    }),
  ])
  newVideoProject(sampleProject([{ seconds: 8, speed: 2 }]))
  updateIsPlayingAction(true)
  updateCurrentTime(userTimeRange(2, 0))
  pauseHere()
  expect(isFollowingPreview()).toBe(false)
  expect(store.getState().videoPageState.currentTime.start).toBe(2)
  // 2 s at the playhead are 4 s for the engine, since the clip runs at double speed.
  await expect.poll(() => calls).toEqual(['pause', 4])
})

test('the time at which the engine pauses counts, however soon it is reported', async () => {
  const [app, host] = linkPair()
  connectHost(app)
  const followed: boolean[] = []
  // Runs while the app still awaits the answer, so it sees whether a report sent at this moment
  // would count.
  const pause = () => void followed.push(isFollowingPreview())
  serveAppCalls(host, [rpcService(VideoEditorChannel, { pause })])
  newVideoProject(sampleProject([{ seconds: 8 }]))
  // With a texture below 0, playOrPauseVideo() would return before it pauses.
  updateTexture(1)
  updateIsPlayingAction(true)
  playOrPauseVideo(false)
  await expect.poll(() => followed).toEqual([true])
  await expect.poll(isFollowingPreview).toBe(false)
})

test('playback ends exactly at the end of clips of any length', () => {
  for (let hundredths = 10; hundredths <= 12_000; hundredths += 1) {
    const seconds = hundredths / 100
    const project = sampleProject([{ seconds, speed: hundredths % 3 ? 1 : 2 }])
    const at = (time: number) => isAtEnd(realCurrentTime(time, project.trackAssets), project)
    // At double speed, 0.08 s before the end leaves 0.04 s of the user's time, still more than the
    // tolerance of 0.01 in isAtEnd().
    if (!at(seconds) || at(seconds - 0.08)) expect.fail(`a clip of ${seconds} s ends elsewhere`)
  }
})
