/*
 * Drives the editor with real pointer and key events in a browser and compares what is on the
 * screen with the state in the store. The view is mounted once; before each test the old state is
 * disposed of and a fresh project of three clips and four sounds is opened. Edits go through a
 * queue, so their results are polled for rather than read at once. Positions are fixed pixels: the
 * playhead is at x = 195, half of the 390 px wide screen, and at the first zoom one second is 45
 * px wide. Tests that drag must lift the finger themselves.
 */
import { create } from '@bufbuild/protobuf'
import { createRoot } from 'react-dom/client'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { changeProject, runEdit } from '#app/pages/video_editor/editing/edit_queue.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { seekToTime } from '#app/pages/video_editor/editing/preview_control.ts'
import { selectElement } from '#app/pages/video_editor/editing/selection.ts'
import { newVideoProject } from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import { disposeState } from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import {
  FourthBottomSheetType,
  SecondBottomSheetType,
  ThirdBottomSheetType,
} from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { cutTrack, deleteTrack } from '#app/pages/video_editor/panels/clip/clip_actions.ts'
import { addSubtitle } from '#app/pages/video_editor/project/edits/add_subtitle.ts'
import { changeShape } from '#app/pages/video_editor/project/edits/change_shape.ts'
import { resizeSticker } from '#app/pages/video_editor/project/stickers/sticker_edits.ts'
import { withTitlePart } from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import { keyByType } from '#app/pages/video_editor/project/track_display_key.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { startIdleEngine } from '#app/pages/video_editor/testing/start_idle_engine.ts'
import { editSubtitle } from '#app/pages/video_editor/text/subtitle_actions.ts'
import { VideoEditorContent } from '#app/pages/video_editor/video_editor_content.tsx'
import { changed } from '#proto/changed.ts'
import { PMOffsetSchema, type PMVideoSubtitleItemPart } from '#proto/gen/saved_overlays_pb.js'
import { VideoProjectWrapperSchema } from '#proto/gen/saved_project_pb.js'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { watchScreen } from '#toolkit/screen.ts'
import { finger } from '#toolkit/testing/hand.ts'

/**
 * These are functions and not values, so that a poll reads the latest state on every try.
 */
const state = videoEditorPageState
const time = () => state().currentTime.start
const project = () => videoEditorPageProjectWrapper()
/**
 * Without `exact`, a name would also match as a part of a longer one.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })

beforeAll(() => {
  startIdleEngine()
  // The tests use coordinates of the viewport, which a margin of the body would shift.
  document.body.style.margin = '0'
  const screen = document.body.appendChild(document.createElement('div'))
  // The rows that the tests touch, at y = 441 and y = 700, depend on this height.
  screen.style.height = '844px'
  watchScreen(screen)
  createRoot(screen).render(
    <OverlayLayer>
      <VideoEditorContent />
    </OverlayLayer>,
  )
})

/**
 * The source is 10 s long but only `duration` of it is used, so a sound has room to be made
 * longer.
 */
const element = (id: bigint, startTime: number, duration: number) => ({
  base: {
    assetId: id,
    duration: 10,
    clipRange: { startTime: 0, duration },
    displayRange: { startTime, duration },
  },
})

/** Opens a project of three clips: films of 10 s, of which 3 s are used from second 2 on. */
beforeEach(async () => {
  // Must come first: the view stays mounted between tests, and so would the selection, zoom and
  // undo steps of the last one.
  disposeState()
  // No total length is given. The 9 s that the tests expect are derived from three clips of 3 s.
  newVideoProject(
    updateData(
      create(VideoProjectWrapperSchema, {
        projectId: 1n,
        trackAssets: [1n, 2n, 3n].map((assetId) => ({
          base: { assetId, duration: 10, clipRange: { startTime: 2, duration: 3 } },
          speed: 1,
        })),
        audioAssets: [
          { type: 1, name: '晴天', ...element(11n, 1, 2) },
          { type: 1, name: '雨天', ...element(12n, 4, 2) },
          { type: 2, name: '叮', ...element(13n, 1, 1) },
          { type: 2, name: '咚', ...element(14n, 1, 1) },
        ],
      }),
    ),
  )
  await expect.element(button('片段 1')).toBeVisible()
})

/** Drags by `way` pixels. An empty place of the timeline is at y = 700. */
async function drag(x: number, y: number, way: number) {
  // Moves in two steps and leaves the finger down, so that a test can look at the state in the
  // middle of a drag. The caller has to call `finger.up()`.
  await finger.down(x, y)
  await finger.move(x + way / 2, y)
  await finger.move(x + way, y)
}

/**
 * Needs a selected element, since the handles belong to the selection. It takes hold of the middle
 * of the handle, and like `drag` it does not let go.
 */
async function dragEdge(name: '左端' | '右端', way: number) {
  await expect.element(button(name)).toBeVisible()
  const { x, y, width, height } = button(name).element().getBoundingClientRect()
  await drag(x + width / 2, y + height / 2, way)
}

test('a drag scrolls the timeline up to its ends, and the preview follows', async () => {
  // Of these 100 px, 90 scroll the timeline, which at 45 px a second gives the 2 s below.
  await drag(300, 700, -100)
  // The scroll begins where the movement is too long for a tap.
  await expect.poll(time).toBe(2)
  await expect.element(page.getByText('00:02/00:09')).toBeVisible()
  // Far beyond the start: the time stops at 0, but the first clip is pulled further right than the
  // playhead for as long as the finger holds it.
  await finger.move(1000, 700)
  await expect.poll(time).toBe(0)
  const left = () => button('片段 1').element().getBoundingClientRect().left
  await expect.poll(left).toBeGreaterThan(195)
  await finger.up()
  // Once let go, the timeline springs back until the first clip begins at the playhead again.
  await expect.poll(left).toBe(195)
})

test('a press that stops the gliding timeline is no tap', async () => {
  // The callback is never run, so the glide is begun but cannot end before the next press, however
  // slow the machine is.
  const nextFrame = vi.spyOn(window, 'requestAnimationFrame').mockReturnValue(1)
  await drag(300, 441, -50)
  await finger.up()
  nextFrame.mockRestore()
  // The first tap meets the unfinished glide and may only stop it. The same tap again, now on a
  // resting timeline, selects.
  await finger.tap(195, 441)
  expect(state().selectedKey).toBeUndefined()
  await finger.tap(195, 441)
  expect(state().selectedKey).toBeDefined()
})

test('two fingers zoom around the playhead, up to single frames', async () => {
  await button('下一个片段').click()
  const before = time()
  // The fingers start 10 px apart. At 50 px the unit is a fifth, 0.2.
  await finger.down(190, 700)
  await finger.down(200, 700, 2)
  await finger.move(240, 700, 2)
  await expect.poll(() => state().currentVideoTimeUnit).toBeCloseTo(0.2)
  // Now they are 360 px apart, 36 times the first distance. That would give 1/36, but the unit
  // stops at one frame, 1/30.
  await finger.move(20, 700)
  await finger.move(380, 700, 2)
  await finger.up(2)
  await finger.up()
  expect(state().currentVideoTimeUnit).toBeCloseTo(1 / 30)
  // Compared exactly: zooming must not move the playhead even by a rounding error.
  expect(time()).toBe(before)
  await expect.element(page.getByText('2f', { exact: true })).toBeVisible()
})

test('steps from clip to clip, and not beyond the last', async () => {
  const next = button('下一个片段')
  await next.click()
  await expect.element(page.getByText('00:03/00:09')).toBeVisible()
  await next.click()
  await expect.element(page.getByText('00:06/00:09')).toBeVisible()
  // The third clip begins at 6 s and is the last, so there is no further clip to step to.
  await expect.element(next).toHaveAttribute('aria-disabled', 'true')
  await button('上一个片段').click()
  await expect.element(page.getByText('00:03/00:09')).toBeVisible()
})

test('edges trim the selected clip, which stays selected and keeps its end in place', async () => {
  // Second 5 is inside clip 2, which lasts from 3 to 6, so both of its handles are near the
  // playhead.
  seekToTime(userTimeRange(5, 0))
  await button('片段 2').click()
  const end = () => button('右端').element().getBoundingClientRect().left
  const before = end()
  await dragEdge('左端', 45)
  // `movedPosition` is the change in the width of the clip: the left edge going 45 px to the right
  // makes it 45 px narrower.
  await expect.poll(() => state().movedPosition).toBe(-45)
  expect(end()).toBeCloseTo(before, 0)
  // While the finger is down the project itself is untouched; the edit is made on release.
  expect(project()?.duration).toBe(9)
  await finger.up()
  // One second is cut off at the front: the used part was 2 to 5 of the film and is now 3 to 5.
  await expect
    .poll(() => project()?.trackAssets[1]?.base?.clipRange)
    .toMatchObject({
      startTime: 3,
      duration: 2,
    })
  expect(end()).toBeCloseTo(before, 0)

  // Further than the film is long.
  await dragEdge('右端', 45)
  await finger.move(5000, 441)
  await finger.up()
  // The film has 10 s and the used part starts at 3, so 7 s is the most there is.
  await expect.poll(() => project()?.trackAssets[1]?.base?.clipRange?.duration).toBe(7)
})

test('after trimming, the preview and the delete button refer to the trimmed clip', async () => {
  const lengths = () => project()?.trackAssets.map(({ base }) => base?.clipRange?.duration)
  await button('下一个片段').click()
  await button('片段 2').click()
  await dragEdge('左端', 45)
  await finger.up()
  await expect.poll(lengths).toEqual([3, 2, 3])
  // The next seek has to wait until the drag is over in the state, too.
  await expect.poll(() => state().movingKey).toBeUndefined()
  expect(time()).toBeCloseTo(3, 2)
  // Clip 2 now lasts from 3 to 5. Taking one more second off its end would leave the playhead, at
  // 4.9, in the clip after it.
  seekToTime(userTimeRange(4.9, 0))
  await dragEdge('右端', -45)
  await finger.up()
  await expect.poll(lengths).toEqual([3, expect.closeTo(1), 3])
  // The playhead is taken back to the last frame of the trimmed clip, which ends at 4, so that it
  // still shows that clip.
  await expect.poll(time).toBeCloseTo(4 - 1 / 30)
  await deleteTrack()
  // The clip of 1 s is the one that went, not its neighbour.
  expect(lengths()).toEqual([3, 3])
})

test('a drag that began while the clip was being cut does not remove all of it', async () => {
  await button('片段 1').click()
  let letGo = () => {}
  const held = new Promise<void>((resolve) => {
    letGo = resolve
  })
  // Keeps the queue busy, so that the cut below waits and the drag starts on a clip that still has
  // its 3 s.
  const busy = runEdit(() => held)
  seekToTime(userTimeRange(0.5, 0))
  const cut = cutTrack()
  // 112 px are about 2.49 s. The whole clip could spare them, but the cut at 0.5 leaves a second
  // half of 2.5 s.
  await dragEdge('右端', -112)
  await finger.up()
  letGo()
  await Promise.all([busy, cut])
  const lengths = () => project()?.trackAssets.map(({ base }) => base?.clipRange?.duration)
  // About 0.01 s would remain of the second half; it is kept at 0.2 s instead.
  await expect.poll(lengths).toEqual([0.5, expect.closeTo(0.2), 3, 3])
})

test('the button that adds clips hides from the handles of the selected clip', async () => {
  await expect.element(button('添加片段')).toBeVisible()
  await button('片段 1').click()
  await expect.element(button('添加片段')).not.toBeInTheDocument()
  // At 0 s the right edge of the clip is at 195 + 3 × 45 = 330 px. At 2 s it has moved to 240 px,
  // away from the button.
  seekToTime(userTimeRange(2, 0))
  await expect.element(button('添加片段')).toBeVisible()
})

test('a drag that the phone cancels does not change the clip', async () => {
  await button('片段 1').click()
  let pointerId = 0
  window.addEventListener(
    'pointerdown',
    (event) => {
      // The cancelling event has to name the pointer that holds the handle, and the browser
      // chooses that id.
      pointerId = event.pointerId
    },
    { once: true },
  )
  await dragEdge('右端', -45)
  await expect.poll(() => state().movedPosition).toBe(-45)
  window.dispatchEvent(new PointerEvent('pointercancel', { pointerId }))
  expect(state()).toMatchObject({ movedPosition: 0, movingKey: undefined })
  await finger.up()
  // An empty edit ends only after those queued before it, so a change made by the release would be
  // visible by now.
  await runEdit(async () => {})
  expect(project()?.duration).toBe(9)
})

test('music can be moved up to its neighbour, and keeps its length', async () => {
  await button('晴天').click()
  // 450 px would be 10 s. The song of 2 s may start at 2 at the latest, because the next one
  // begins at 4.
  await dragEdge('左端', 450)
  await finger.up()
  await expect
    .poll(() => project()?.audioAssets[0]?.base?.displayRange)
    .toMatchObject({
      startTime: 2,
      duration: 2,
    })
})

test('each drag of an edge is one undo step', async () => {
  const clipLengths = () => project()?.trackAssets.map(({ base }) => base?.clipRange?.duration)
  const musicStart = () => project()?.audioAssets[0]?.base?.displayRange?.startTime
  await button('片段 1').click()
  // A drag consists of several movements, yet must leave a single step to undo.
  await dragEdge('右端', -45)
  await finger.up()
  await expect.poll(clipLengths).toEqual([2, 3, 3])
  await button('晴天').click()
  await dragEdge('左端', 450)
  await finger.up()
  await expect.poll(musicStart).toBe(2)
  await button('撤销').click()
  await expect.poll(musicStart).toBe(1)
  // The first undo takes back the music and leaves the earlier trim of the clip alone.
  expect(clipLengths()).toEqual([2, 3, 3])
  await button('撤销').click()
  await expect.poll(clipLengths).toEqual([3, 3, 3])
  // With two drags undone nothing is left, so selecting the clip and the song added no steps of
  // their own.
  await expect.element(button('撤销')).toHaveAttribute('aria-disabled', 'true')
})

test('sheets open and close with the selection', async () => {
  const sheets = () => [
    state().showActionSheetType,
    state().showThirdActionSheetType,
    state().showFourthActionSheetType,
  ]
  await button('晴天').click()
  expect(sheets()).toEqual([
    SecondBottomSheetType.Music,
    ThirdBottomSheetType.Music,
    FourthBottomSheetType.None,
  ])
  // Going from a song to a clip closes the third sheet and opens the fourth, while the second
  // stays as it was.
  await button('片段 1').click()
  expect(sheets()).toEqual([
    SecondBottomSheetType.Music,
    ThirdBottomSheetType.None,
    FourthBottomSheetType.Cut,
  ])
  // A tap on an empty place ends the selection, but does not close the second sheet.
  await finger.tap(50, 700)
  expect(sheets()).toEqual([
    SecondBottomSheetType.Music,
    ThirdBottomSheetType.None,
    FourthBottomSheetType.None,
  ])
  selectElement(keyByType(1, 3n))
  await deleteTrack()
  // The key of a deleted clip must not stay selected.
  await expect.poll(() => state().selectedKey).toBeUndefined()
})

test('keys move the playhead and the edges frame by frame', async () => {
  const playhead = page.getByRole('slider').element() as HTMLElement
  playhead.focus()
  for (let frame = 0; frame < 3; frame++) await userEvent.keyboard('{ArrowRight}')
  expect(time()).toBe(0.1)
  await button('片段 1').click()
  const edge = button('右端').element() as HTMLElement
  edge.focus()
  // Holds the key for four repeats and then lets go. Together they are one edit, which a single
  // undo takes back.
  await userEvent.keyboard('{ArrowRight>4/}')
  const length = () => project()?.trackAssets[0]?.base?.clipRange?.duration
  await expect.poll(length).toBeCloseTo(3 + 4 / 30)
  await button('撤销').click()
  await expect.poll(length).toBe(3)
})

test('sound effects are stacked pins; the selected one is a block', async () => {
  const place = (name: string) => button(name).element().getBoundingClientRect()
  // Both effects last from 1 to 2 s, so their pins share a place and differ by 6 px in height.
  expect(place('叮').top - place('咚').top).toBe(6)
  // The lower pin is touched 2 px above its bottom, in the strip that the other one, 6 px higher,
  // leaves free.
  await finger.tap(place('叮').x + 13, place('叮').bottom - 2)
  await expect.element(button('右端')).toBeVisible()
  expect(button('咚').element().closest('[inert]')).not.toBeNull()
})

test('an edge that is held at the side of the screen scrolls the timeline', async () => {
  const pin = button('叮').element().getBoundingClientRect()
  await finger.tap(pin.x + 13, pin.bottom - 2)
  // The effect ends at 2 s, at 285 px, so this brings its edge to about 375 of 390 px and holds it
  // there.
  await dragEdge('右端', 90)
  await expect.poll(time).toBeGreaterThan(0)
  await finger.up()
  const length = () => project()?.audioAssets[2]?.base?.displayRange?.duration
  // The drag alone makes 1 + 90 / 45 = 3 s. What goes beyond was added by the scrolling.
  await expect.poll(length).toBeGreaterThan(3)
})

/** Adds a subtitle, and returns the handle in the corner of its frame. */
async function addFramedSubtitle() {
  const scaleType = PhotoGenerateScaleType.VERTICAL_SCALE
  await changeProject((open) =>
    addSubtitle(open, 21n, userTimeRange(0, 0), { scaleType, screenWidth: 390 }),
  )
  // The handle is found by its place as the last child of the frame, so the order of the frame's
  // children matters here.
  return button('删除文字').element().parentElement?.lastElementChild
}

test('the frame of a large subtitle ends above the timeline', async () => {
  const corner = await addFramedSubtitle()
  await editSubtitle(21n, (subtitle) => resizeSticker(subtitle, 9)(subtitle))
  const { x = 0, y = 0 } = corner?.getBoundingClientRect() ?? {}
  // By its layout the corner lies down in the timeline. Were it missing, `y` would be 0 and this
  // would fail.
  expect(y).toBeGreaterThan(button('播放').element().getBoundingClientRect().bottom)
  // There it must be cut off, or it would take the touches meant for the timeline.
  expect(document.elementsFromPoint(x + 10, y + 10)).not.toContain(corner)
})

test('a subtitle at the lower edge of the video can be resized', async () => {
  const corner = await addFramedSubtitle()
  const offset = create(PMOffsetSchema, { dx: 0.5, dy: 0.97 })
  await editSubtitle(21n, (subtitle) => changed(subtitle, { offset }))
  const { x = 0, y = 0 } = corner?.getBoundingClientRect() ?? {}
  // Close to the lower edge the handle sticks out of the video, but must still be reachable.
  expect(document.elementsFromPoint(x + 10, y + 10)).toContain(corner)
})

test('a long subtitle stays in the video when the screen becomes narrower', async () => {
  const corner = await addFramedSubtitle()
  // 36 characters, enough to make the frame wider than the 320 px that the screen is narrowed to.
  const write = (title: PMVideoSubtitleItemPart) =>
    changed(title, { content: '夏日限定'.repeat(9), showText: true })
  await editSubtitle(21n, (subtitle) => withTitlePart(subtitle, write))
  await changeProject((open) => changeShape(open, PhotoGenerateScaleType.LANDSCAPE_SCALE, 390))
  const width = () => corner?.parentElement?.getBoundingClientRect().width
  expect(width()).toBeGreaterThan(320)
  await page.viewport(320, 844)
  await expect.poll(width).toBeLessThan(320)
  // The other tests count on a width of 390 px.
  await page.viewport(390, 844)
})
