/*
 * Checks voice recordings in a browser, from the microphone to the sound in the project. Some
 * tests run a VoiceTake with a PanelRecorder of their own, others open the panel and hold its
 * button with the mouse. Failures are brought about by replacing getUserMedia, a recorder method
 * or the file writing. The store, the app state and the mounted panel are shared by the tests, so
 * a test that opens the panel, pauses the app or presses the mouse has to undo that before it
 * ends.
 */
import { create } from '@bufbuild/protobuf'
import { createRoot } from 'react-dom/client'
import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { TimelineScroller } from '#app/pages/media/timeline_scroller.ts'
import { closePanel, openPanel } from '#app/pages/video_editor/editing/panels.ts'
import { seekToTime } from '#app/pages/video_editor/editing/preview_control.ts'
import { rollBackAction } from '#app/pages/video_editor/editing/roll_back.ts'
import * as OpenProjectActions from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { PanelRecorder } from '#app/pages/video_editor/panels/record/panel_recorder.ts'
import VideoEditorRecordWidget from '#app/pages/video_editor/panels/record/video_editor_record_widget.tsx'
import { VoiceTake } from '#app/pages/video_editor/panels/record/voice_take.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import { newVideoProject } from '#app/pages/video_editor/project/video_editor_project_utils.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { connectTimeline } from '#app/pages/video_editor/timeline/timeline_sync.ts'
import { store } from '#app/redux/store.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { files } from '#platform/files.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import { MediaSchema } from '#proto/gen/media_pb.js'
import { frameDrawn } from '#toolkit/frame_drawn.ts'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { mouse } from '#toolkit/testing/hand.ts'

startEngine()
const photo = create(MediaSchema, { path: '/external/album/IMG_20260118_173512.jpg', type: 0 })
// Mounted once for all tests. It gets a recorder only when a test opens the panel.
createRoot(document.body.appendChild(document.createElement('div'))).render(
  <OverlayLayer>
    <VideoEditorRecordWidget />
  </OverlayLayer>,
)

beforeEach(async () => {
  // One photo makes a video of 3 seconds, which is the upper limit that the first test checks.
  OpenProjectActions.newVideoProject(updateData(await newVideoProject([photo])))
})

afterEach(() => {
  vi.restoreAllMocks()
})

/**
 * Only sounds that are placed in the project, not the placeholder of a running recording.
 */
const sounds = () => store.getState().videoState.projectWrapper?.audioAssets ?? []
/**
 * The width of the placeholder on the timeline. Tests poll it to know that a recording is under
 * way; it is 0 again once the placeholder is removed.
 */
const grown = () => store.getState().videoPageState.movedPosition

/** Records, and calls `onStart` when the microphone has started. */
async function record(onStart: (take: VoiceTake) => void) {
  const recorder = new PanelRecorder()
  // The take does not wait for what onStart returns, so an async callback runs while the recording
  // goes on.
  const take = new VoiceTake({ recorder, changerId: 3, onStart: () => onStart(take), onStop() {} })
  const isMade = await take.record()
  recorder.close()
  return isMade
}

/** A video of a minute, so that no recording ends with it. */
async function openLongVideo() {
  // Twenty photos of 3 seconds each.
  OpenProjectActions.newVideoProject(updateData(await newVideoProject(Array(20).fill(photo))))
}

test('a recording begins at the playhead, and ends with the video at the latest', async () => {
  // Nobody releases these takes, so each runs until the video ends: about 2 seconds from 1, and
  // 2.5 seconds from 0.5. The second one starts earlier on the timeline, which shows that the
  // number in the name counts recordings and does not follow their position.
  for (const start of [1, 0.5]) {
    seekToTime(userTimeRange(start, 0))
    expect(await record(() => {})).toBe(true)
  }
  expect(grown()).toBe(0)
  const recording = (name: string, startTime: number) => ({
    name,
    type: 3,
    base: { displayRange: { startTime } },
    audiofilterModel: { audioChangeType: 3n },
  })
  expect(sounds()).toMatchObject([recording('录音1', 1), recording('录音2', 0.5)])
  for (const { base } of sounds()) {
    expect(await files.exists(base?.path ?? '')).toBe(true)
    const { startTime = 0, duration = 0 } = base?.displayRange ?? {}
    // Leaves 0.3 seconds of tolerance: the recording from 1 has to be longer than 1.7 seconds, the
    // one from 0.5 longer than 2.2.
    expect(startTime + duration).toBeGreaterThan(2.7)
    expect(startTime + duration).toBeLessThanOrEqual(3)
  }
})

test('a recording whose length the phone does not tell is as long as its file', async () => {
  // Taken before the spy is set, as the replacement would otherwise call itself.
  const { record: tell } = PanelRecorder.prototype
  vi.spyOn(PanelRecorder.prototype, 'record').mockImplementation(async function (
    this: PanelRecorder,
    ...call
  ) {
    // NaN is falsy, so place() falls back to the seconds that the app has counted itself. With ??
    // in its place, NaN would get through.
    return Object.assign((await tell.apply(this, call)) ?? {}, { audioTimeLength: Number.NaN })
  })
  seekToTime(userTimeRange(2, 0))
  expect(await record(() => {})).toBe(true)
  expect(sounds()[0]?.base?.duration).toBeGreaterThan(0.5)
})

test('recordings that are too short or discarded leave no files', async () => {
  // Released within onStart, before a single frame is counted, so the counted length stays 0 and
  // is below the shortest take of 0.1 seconds.
  expect(await record((take) => take.release())).toBe(false)
  await expect.element(page.getByText('录音时间过短')).toBeVisible()
  const givenUp = record(async (take) => {
    // Waits until the recording is clearly longer than an accidental tap, so that it is dropped
    // for being discarded and not for being short.
    await expect.poll(grown).toBeGreaterThan(20)
    take.discard()
  })
  expect(await givenUp).toBe(false)
  await expect.poll(sounds).toEqual([])
})

test('the microphone is open only while the panel is visible', async () => {
  const microphone = vi.spyOn(navigator.mediaDevices, 'getUserMedia')
  const tracks = async () => {
    // The spy keeps the promise of each call in order, so the list shows the oldest microphone
    // stream first.
    const streams = await Promise.all(microphone.mock.results.map(({ value }) => value))
    return streams.flatMap((stream) => stream.getTracks()).map(({ readyState }) => readyState)
  }
  openPanel(BottomDialogType.Record)
  await expect.poll(tracks).toEqual(['live'])
  appState.value = 'paused'
  await expect.poll(tracks).toEqual(['ended'])
  // Resuming opens a second stream; the first one stays ended.
  appState.value = 'resumed'
  await expect.poll(tracks).toEqual(['ended', 'live'])
  closePanel()
  await expect.poll(tracks).toEqual(['ended', 'ended'])
})

test('a button that is released before the microphone has opened is told, and works later', async () => {
  let open = () => {}
  const opened = new Promise<void>((resolve) => {
    open = resolve
  })
  // Holds back only the first opening. The call inside goes through the spy again, but the
  // one-time replacement is used up by then, so it reaches the browser.
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockImplementationOnce(async (wanted) => {
    await opened
    return navigator.mediaDevices.getUserMedia(wanted)
  })
  const recorder = new PanelRecorder()
  const take = () => new VoiceTake({ recorder, changerId: 0, onStart() {}, onStop() {} })
  const early = take()
  const isMade = early.record()
  // The release wins the race against the preparation, so this take fails. The preparation itself
  // goes on and stays in the recorder.
  early.release()
  expect(await isMade).toBe(false)
  await expect.element(page.getByText('录音失败，请重试')).toBeVisible()
  // Lets the held-back preparation finish, and the next take then records with that same recorder.
  open()
  expect(await take().record()).toBe(true)
  recorder.close()
})

test('a missing microphone is told as that', async () => {
  const missing = new DOMException('', 'NotFoundError')
  // Rejects every call and not just one, because record() replaces a recorder that has failed and
  // so asks for the microphone a second time.
  vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockRejectedValue(missing)
  expect(await record(() => {})).toBe(false)
  await expect.element(page.getByText('没有麦克风，不能录音，请连接麦克风')).toBeVisible()
})

test('a recording that a full phone cannot store is told as that, and the playhead goes back', async () => {
  await openLongVideo()
  // Connects the timeline, so that the scroll events of the growing placeholder move the playhead
  // in the store. The function it returns disconnects it when the test is over.
  onTestFinished(connectTimeline(new TimelineScroller()))
  seekToTime(userTimeRange(1, 0))
  const playhead = () => store.getState().videoPageState.currentTime.start
  const { writeAt } = files
  // writeAt is replaced by a plain assignment, which restoreAllMocks() does not undo.
  onTestFinished(() => {
    files.writeAt = writeAt
  })
  // ENOSPC is the system's code for a device with no space left.
  files.writeAt = () => Promise.reject(new PlatformException('ENOSPC'))
  const made = record(async (take) => {
    await expect.poll(playhead).toBeGreaterThan(1.2)
    take.release()
  })
  expect(await made).toBe(false)
  // Exactly the start again: the playhead had moved past 1.2, and rewind() has put it back.
  expect(playhead()).toBe(1)
  await expect.element(page.getByText('手机剩余空间不足100M，请清理后重试')).toBeVisible()
})

test('who undoes right after the release undoes the recording, and nothing older', async () => {
  await openLongVideo()
  const hold = async (take: VoiceTake) => {
    await expect.poll(grown).toBeGreaterThan(20)
    take.release()
  }
  // The older recording, which the undo below must leave in place.
  await record(hold)
  const before = sounds()
  expect(before).toHaveLength(1)
  let undone: Promise<void> | undefined
  await record(async (take) => {
    await hold(take)
    // One frame is enough for the take to queue its change of the project, though the file may
    // still be in the making. The undo then queues up behind it.
    await frameDrawn()
    undone = rollBackAction()
  })
  // The take can resolve before the undo has run, so the undo is awaited on its own.
  await undone
  expect(sounds()).toEqual(before)
})

async function openPanelOfLongVideo() {
  await openLongVideo()
  openPanel(BottomDialogType.Record)
}

/** In its middle: after a recording the button still shrinks. */
async function pressButton() {
  const button = page.getByRole('button', { name: '长按录音' }).element()
  const { x, y, width, height } = button.getBoundingClientRect()
  // Leaves the mouse button down, so the caller has to release it.
  await mouse.down(x + width / 2, y + height / 2)
}

test('the recorder of the panel makes all recordings, and is replaced if it fails', async () => {
  const microphone = vi.spyOn(navigator.mediaDevices, 'getUserMedia')
  const refuse = () => microphone.mockRejectedValueOnce(new DOMException('', 'NotAllowedError'))
  refuse()
  await openPanelOfLongVideo()
  // The first refusal has to be used up by the recorder made on opening before the second is set
  // for its replacement.
  await expect.poll(() => microphone.mock.settledResults.length).toBe(1)
  refuse()
  await pressButton()
  await expect.element(page.getByText('录音失败，请重试')).toBeVisible()
  await mouse.up()
  for (const count of [1, 2]) {
    await pressButton()
    await expect.poll(grown).toBeGreaterThan(20)
    await mouse.up()
    await expect.poll(sounds).toHaveLength(count)
  }
  // Two refused calls, on opening and at the first press, and one that succeeded and served both
  // recordings.
  expect(microphone).toHaveBeenCalledTimes(3)
  closePanel()
})

test('a recording ends when the phone takes the microphone away, and is kept', async () => {
  const microphone = vi.spyOn(navigator.mediaDevices, 'getUserMedia')
  await openPanelOfLongVideo()
  await pressButton()
  await expect.poll(grown).toBeGreaterThan(20)
  const stream = await microphone.mock.results[0]?.value
  // Stands for the system ending the track. Calling stop() on the track would not do, as browsers
  // fire no ended event for that.
  stream?.getTracks()[0].dispatchEvent(new Event('ended'))
  await expect.element(page.getByText('录音已中断，之前的内容已保留')).toBeVisible()
  expect(sounds()).toMatchObject([{ name: '录音1' }])
  // The button was held all along. This late release meets a take that has already ended, and
  // changes nothing.
  await mouse.up()
  closePanel()
})

test('a recording ends when the app goes to the background, and is kept', async () => {
  await openPanelOfLongVideo()
  await pressButton()
  await expect.poll(grown).toBeGreaterThan(20)
  // The button answers the pause with a release and not a discard, and the closing recorder waits
  // for the running recording, so the sound is still placed.
  appState.value = 'paused'
  await expect.poll(sounds).toMatchObject([{ name: '录音1' }])
  // Far below the minute of the video, so the pause has ended the recording and not the end of the
  // video.
  expect(sounds()[0]?.base?.displayRange?.duration).toBeLessThan(30)
  await mouse.up()
  appState.value = 'resumed'
  closePanel()
})
