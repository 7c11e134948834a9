/*
 * Plays segments of a three-clip project against a fake engine and checks the calls it gets and
 * where the playhead stops. Calls from the app end up in one list, while the tests send time and
 * status reports the other way, which is how playSegment() learns that a segment is over. The
 * first clip runs at double speed, so engine time and the store's time differ.
 */
import { beforeEach, expect, test } from 'vitest'
import { playSegment } from '#app/pages/video_editor/editing/play_segment.ts'
import { newVideoProject } from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import { displayRangeOf } from '#app/pages/video_editor/project/project_element.ts'
import { getCurrentTrackAndIndex } from '#app/pages/video_editor/project/timeline_lookups.ts'
import { displayRangeInSDKTime } from '#app/pages/video_editor/project/video_editor_time.ts'
import { sdkTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { store } from '#app/redux/store.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { appService, rpcService, serveAppCalls } from '#platform/rpc.ts'
import { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import { PlayStatusType, PreviewCallbackChannel } from '#proto/gen/preview_pb.js'
import { VideoEditorChannel } from '#proto/gen/video_editor_pb.js'
import { getTransitionDuration } from '#proto/transition_overlap.ts'

const [app, host] = linkPair()
connectHost(app)
const calls: unknown[] = []
serveAppCalls(host, [
  rpcService(VideoEditorChannel, {
    // `void` drops the new length that push returns, so the handler answers with nothing.
    seekTo: ({ time }) => void calls.push(time),
    play: () => void calls.push('play'),
    pause: () => void calls.push('pause'),
  }),
])
const { onPlayTimeUpdate, onPlayStatusChanged } = appService(PreviewCallbackChannel, host)
const state = () => store.getState().videoPageState
const project = sampleProject([
  { seconds: 10, speed: 2 },
  { seconds: 5, transition: VideoTransitionType.MIX },
  { seconds: 5 },
])

beforeEach(() => {
  // Emptied in place, since the handlers hold this very array.
  calls.length = 0
  newVideoProject(project)
})

test('a segment plays from just after its start until its end', async () => {
  await playSegment(project, sdkTimeRange(3.2, 2))
  // Playback starts 0.05 s late, at 3.25, which is 1.625 in the store. The report of 5.1 leaves
  // 0.1 s, so it goes on; 5.16 leaves 0.04 s, so it pauses and seeks to 5.2.
  expect(calls).toEqual([3.25, 'play'])
  expect(state()).toMatchObject({ isPlaying: true, currentTime: { start: 1.625 } })
  await onPlayTimeUpdate({ time: 5.1 })
  expect(state().isPlaying).toBe(true)
  await onPlayTimeUpdate({ time: 5.16 })
  await expect.poll(state).toMatchObject({ isPlaying: false, currentTime: { start: 2.6 } })
  expect(calls).toEqual([3.25, 'play', 'pause', 5.2])
})

test.each([0, 1, 2])(
  'after clip %i has been played, the preview shows that clip alone',
  async (index) => {
    const clip = project.trackAssets[index]
    if (!clip) throw new Error('there is no such clip')
    const { startTime, duration } = displayRangeOf(clip)
    await playSegment(project, displayRangeInSDKTime(displayRangeOf(clip)))
    // The engine may report late.
    await onPlayTimeUpdate({ time: startTime + duration + 0.1 })
    await expect.poll(() => calls.at(-2)).toBe('pause')
    expect(getCurrentTrackAndIndex(project, state().currentTime).index).toBe(index)
    const transition = getTransitionDuration(clip.transitionParam)
    // The stop must lie before the transition begins, but by less than 0.1 s.
    expect(calls.at(-1)).toBeLessThanOrEqual(startTime + duration - transition)
    expect(calls.at(-1)).toBeGreaterThan(startTime + duration - transition - 0.1)
  },
)

test('the end of a segment does not stop another playback', async () => {
  await playSegment(project, sdkTimeRange(0, 2))
  await playSegment(project, sdkTimeRange(0, 6))
  // Ends the first segment, but the second has touched the playhead since, so nothing is paused.
  await onPlayTimeUpdate({ time: 2 })
  // The second segment waits for one event only. This pause uses it up, so the report of 6 has no
  // effect.
  await onPlayStatusChanged({ status: PlayStatusType.Pause })
  await onPlayTimeUpdate({ time: 6 })
  expect(calls).toEqual([0, 'play', 0, 'play'])
})
