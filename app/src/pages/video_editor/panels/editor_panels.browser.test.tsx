/*
 * Drives the editor in a real browser, with an idle engine behind it, and checks what taps, keys
 * and drags do to the project. One mounted editor serves the whole run, and a fresh sample project
 * is opened before each test. The tests find controls by their accessible names and mostly poll
 * the store or the screen, since edits are queued and finish later. Some hold the edits back, to
 * place further taps before the first one has taken effect.
 */
import { createRoot } from 'react-dom/client'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { editProject } from '#app/pages/video_editor/editing/edit_project.ts'
import { editsDone } from '#app/pages/video_editor/editing/edit_queue.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { closePanel, openPanel } from '#app/pages/video_editor/editing/panels.ts'
import { seekToTime } from '#app/pages/video_editor/editing/preview_control.ts'
import { selectElement } from '#app/pages/video_editor/editing/selection.ts'
import { newVideoProject } from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import { disposeState } from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import * as effectPackage from '#app/pages/video_editor/panels/video_effect/effect_package.ts'
import { changeSpeed } from '#app/pages/video_editor/project/edits/change_speed.ts'
import { deleteClip } from '#app/pages/video_editor/project/edits/delete_clip.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import {
  keyByType,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { holdEdits } from '#app/pages/video_editor/testing/hold_edits.ts'
import { sampleProject } from '#app/pages/video_editor/testing/sample_project.ts'
import { startIdleEngine } from '#app/pages/video_editor/testing/start_idle_engine.ts'
import { VideoEditorContent } from '#app/pages/video_editor/video_editor_content.tsx'
import { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { watchScreen } from '#toolkit/screen.ts'
import { finger } from '#toolkit/testing/hand.ts'

// With `spy` the module keeps its real behaviour, and a single test can still replace one
// function.
vi.mock('#app/pages/video_editor/panels/video_effect/effect_package.ts', { spy: true })

beforeAll(() => {
  startIdleEngine()
  document.body.style.margin = '0'
  const screen = document.body.appendChild(document.createElement('div'))
  // A fixed height and no lower inset give the layout the same size on every machine.
  screen.style.cssText = 'height: 844px; --inset-bottom: 0px'
  watchScreen(screen)
  createRoot(screen).render(
    <OverlayLayer>
      <VideoEditorContent />
    </OverlayLayer>,
  )
})

/** Opens a project with clips that last 3, 3 and 0.5 seconds in user time. */
beforeEach(() => {
  // The editor stays mounted between tests, so the selection, the playhead and open sheets have to
  // be reset here.
  disposeState()
  newVideoProject(
    sampleProject([{ seconds: 3 }, { seconds: 6, speed: 2 }, { seconds: 0.5 }], {
      music: [[1, 2]],
    }),
  )
})

const project = () => videoEditorPageProjectWrapper()
const clips = () => project()?.trackAssets ?? []
/**
 * The clips of the sample have the ids 1, 2 and 3, in this order.
 */
const ids = () => clips().map((clip) => Number(assetIdOf(clip)))
/**
 * An exact name keeps a short one from also matching a longer name that contains it.
 */
const button = (name: string) => page.getByRole('button', { name, exact: true })
const seek = (time: number) => seekToTime(userTimeRange(time, 0))

test('clips are cut if both parts are long enough; the last clip cannot be deleted', async () => {
  await button('剪辑').click()
  // In the first clip, 0.2 and 2.8 both leave a piece of 0.2 s, which is too short. At 3, where
  // two clips meet, one piece would have no length at all.
  for (const time of [0.2, 2.8, 3]) {
    seek(time)
    await button('分割').click()
    // The toast of an earlier round may still be there, so the latest one is checked.
    await expect.element(page.getByText('片段时间太短，无法分割').last()).toBeVisible()
  }
  expect(ids()).toHaveLength(3)
  // The second clip runs from 3 to 6 in user time, and 4.5 is its middle. At double speed each
  // half holds 3 s of the recording, which is what `clipRange` counts.
  seek(4.5)
  await button('分割').click()
  await expect
    .poll(() => clips().map(({ base }) => base?.clipRange?.duration))
    .toEqual([3, 3, 3, 0.5])

  for (const left of [3, 2, 1]) {
    await button('删除').click()
    await expect.poll(ids).toHaveLength(left)
    // A click with `detail` 2 is what the browser sends for the second of two quick taps. If it
    // were not ignored, the next round would find one clip too few.
    const secondOfTwo = new MouseEvent('click', { detail: 2, bubbles: true })
    button('删除').element().dispatchEvent(secondOfTwo)
  }
  await button('删除').click()
  await expect.element(page.getByText('不可删除')).toBeVisible()
  expect(ids()).toHaveLength(1)
})

test('a second tap before the result of the first is seen edits no other clip', async () => {
  await button('剪辑').click()
  for (const [name, left] of [
    ['删除', [2, 3]],
    ['复制', [2, expect.any(Number), 3]],
  ] as const) {
    // While edits are held, the second tap surely comes before the result of the first. The
    // playhead is at 0, so clip 1 is deleted and then clip 2 copied, once each. The copy's id is
    // random, hence any number.
    const goOn = holdEdits()
    await button(name).click()
    await button(name).click()
    goOn()
    await editsDone()
    expect(ids()).toEqual(left)
  }
})

test('the back button in the sheet of a clip leads to the sheet of the tool', async () => {
  await button('音频').click()
  selectElement(keyByType(VideoEditorTrackType.Music, 101n))
  await expect.element(button('音量')).toBeVisible()
  selectElement(keyByType(VideoEditorTrackType.Video, 1n))
  await button('分割').click()
  // The sheet of the clip lies over the one for sound, so the last back button is the one in
  // front. It only clears the selection, and the sheet below is there again for the next tap.
  await button('返回').last().click()
  await button('原声').click()
  await expect.element(page.getByText('原声降噪')).toBeVisible()
})

test('sounds can be added where there is room for them', async () => {
  await button('音频').click()
  const enabled = () =>
    ['原声', '音乐', '音效', '录音'].filter(
      (name) => !button(name).element().hasAttribute('disabled'),
    )
  await expect.poll(enabled).toEqual(['原声', '音乐', '音效', '录音'])
  // At 2 s the sample's music is in the way of more music, but not of other sounds.
  seek(2)
  await expect.poll(enabled).toEqual(['原声', '音效', '录音'])
  // The clips last 3 + 3 + 0.5 = 6.5 s, so this is the end of the video, with no room left for a
  // new sound.
  seek(6.5)
  await expect.poll(enabled).toEqual(['原声'])
})

test('a sound is deleted after a confirmation', async () => {
  selectElement(keyByType(VideoEditorTrackType.Music, 101n))
  await button('删除').click()
  await expect.element(page.getByText('确定删除音乐')).toBeVisible()
  await button('取消').click()
  // The dialog must be gone before the next tap, since its own delete button has the same name as
  // the one in the sheet.
  await expect.poll(() => page.getByRole('dialog').elements()).toEqual([])
  expect(project()?.audioAssets).toHaveLength(1)
  await button('删除').click()
  // The last of the two buttons is the one in the dialog.
  await button('删除').last().click()
  await expect.poll(() => project()?.audioAssets).toEqual([])
  await expect.element(button('录音')).toBeVisible()
})

test('the second of two quick taps does not reach the view behind a closing panel', async () => {
  openPanel(BottomDialogType.Effect)
  const confirm = button('确定')
  await confirm.hover()
  // The place is measured before the panel closes, because the second tap would land on the same
  // spot.
  const { left, top, width, height } = confirm.element().getBoundingClientRect()
  closePanel()
  // A single microtask is all the panel gets: it has to be inert at once, not when it has moved
  // away.
  await Promise.resolve()
  expect(confirm.element().closest('[inert]')).not.toBeNull()
  // Hit testing skips inert elements, so this finds what a finger would reach behind the panel.
  const tapped = document.elementFromPoint(left + width / 2, top + height / 2)
  expect(tapped?.closest('button')).toBeNull()
})

test('the second of two quick taps on a tool does not reach the opening sheet', async () => {
  const tool = button('文字').element() as HTMLElement
  const { left, top, width, height } = tool.getBoundingClientRect()
  const tapped = () =>
    document.elementFromPoint(left + width / 2, top + height / 2)?.closest('button')
  // Waits until nothing covers the tool any more, such as a sheet from the test before.
  await expect.poll(tapped).toBe(tool)
  tool.click()
  await Promise.resolve()
  expect(tool.closest('[inert]')).not.toBeNull()
  // For a moment the spot belongs to no button. Later the new sheet's button lies exactly there,
  // which is why a quick second tap would otherwise add a subtitle.
  expect(tapped()).toBeNull()
  await expect.poll(() => tapped()?.textContent).toBe('添加字幕')
})

test('a finger on its way to a tool does not delete the clip that it has just selected', async () => {
  selectElement(keyByType(VideoEditorTrackType.Video, 1n))
  // The touch is given a time 0.2 s after the selection, in seconds. Waiting for the sheet below
  // may take longer, and with the real time the tap could count as a deliberate one.
  const time = Date.now() / 1000 + 0.2
  // Waits until the sheet has stopped moving.
  await button('删除').hover()
  const { x, y } = button('删除').element().getBoundingClientRect()
  await finger.down(x + 20, y + 20, 1, time)
  await finger.up()
  await editsDone()
  expect(ids()).toEqual([1, 2, 3])
})

test('a sheet that is opened by key takes the focus', async () => {
  await expect.element(button('文字')).toBeVisible()
  button('文字').element().focus()
  // Enter on the focused tool opens the sheet without a pointer, so the focus has to be moved by
  // the editor.
  await userEvent.keyboard('{Enter}')
  await expect.element(button('添加字幕')).toBeVisible()
  const sheet = button('添加字幕').element().closest('[data-open]')
  expect(sheet?.contains(document.activeElement)).toBe(true)
})

test('the focus returns to the sheet, whose button can add no second subtitle there', async () => {
  await button('文字').click()
  await button('添加字幕').click()
  await page.getByRole('textbox', { name: '字幕内容' }).fill('夏日限定')
  button('确定').element().focus()
  await userEvent.keyboard('{Enter}')
  await expect.element(button('添加字幕')).toBeDisabled()
  const sheet = button('添加字幕').element().closest('[data-open]')
  // The button is disabled while the playhead is on the new subtitle, and a disabled button cannot
  // hold the focus. The sheet itself takes it instead.
  await expect.poll(() => document.activeElement).toBe(sheet)
})

test('a slow drag changes the volume up to its maximum', async () => {
  selectElement(keyByType(VideoEditorTrackType.Music, 101n))
  await button('音量').click()
  const slider = page.getByRole('slider', { name: '音量' })
  // Waits until the panel has stopped moving.
  await slider.hover()
  const { x, y, width, height } = slider.element().getBoundingClientRect()
  // Begins 10 px from the left end, in the middle of the 20 px thumb, since only the thumb can be
  // dragged.
  await finger.down(x + 10, y + height / 2)
  for (let step = 1; step <= 10; step++) {
    // The thumb's way is the width less 20 px, and each step covers a twentieth of it. With a
    // width of 220 px the last step ends 100 px from the start, halfway, which gives a volume of
    // 0.5.
    await finger.move(x + 10 + ((width - 20) * step) / 20, y + height / 2)
    // Lets the panel show each new value during the drag. Moves are measured from the start of the
    // drag, so the steps must not add up twice.
    await editsDone()
  }
  await finger.up()
  await expect.poll(() => project()?.audioAssets[0]?.volume).toBeCloseTo(0.5)
  await expect.element(page.getByRole('status')).toHaveTextContent('50')

  // The panel closes with the selection of its sound.
  selectElement(keyByType(VideoEditorTrackType.Video, 1n))
  await expect.element(slider).not.toBeInTheDocument()
})

test('the speed of a clip is limited, and a visit to the panel is one undo step', async () => {
  await button('剪辑').click()
  // The third clip, from 6 to 6.5, is the current one.
  seek(6.2)
  await button('变速').click()
  const slider = page.getByRole('slider', { name: '速度' })
  await slider.hover()
  slider.element().focus()
  const speeds = () => clips().map(({ speed }) => speed)
  await userEvent.keyboard('{End}')
  // The limit depends on the clip: its 0.5 s last only about 0.21 s at 2.4.
  await expect.poll(speeds).toEqual([1, 2, 2.4])
  await expect.element(slider).toHaveAttribute('aria-valuetext', '2.4X')
  await userEvent.keyboard('{Home}')
  await expect.poll(speeds).toEqual([1, 2, 0.2])
  await button('应用到全部').click()
  await expect.poll(speeds).toEqual([0.2, 0.2, 0.2])
  // One undo takes back both keys and the change to the other clips, as they belong to the same
  // visit.
  await button('撤销').click()
  await expect.poll(speeds).toEqual([1, 2, 1])
})

test('transitions at two places are separate undo steps', async () => {
  const types = () => clips().map(({ transitionParam }) => transitionParam?.type ?? 0)
  await button('转场 1').click()
  await button('叠黑').click()
  // The transition before the first clip is kept by the project itself, and a later one by the
  // clip that it follows.
  await expect.poll(() => project()?.transitionParam?.type).toBe(VideoTransitionType.FADE_BLACK)
  await button('转场 2').click()
  await button('闪白').click()
  await button('叠化').click()
  await expect.poll(types).toEqual([VideoTransitionType.MIX, 0, 0])
  // Both choices at the second place are one step, so this leads back to no transition there, past
  // the first of them. The opening one, a step of its own, stays.
  await button('撤销').click()
  await expect.poll(types).toEqual([0, 0, 0])
  expect(project()?.transitionParam?.type).toBe(VideoTransitionType.FADE_BLACK)
})

test('a transition that only fits between clips can be applied to all', async () => {
  // Removes the clip of 0.5 s, which is too short for a transition.
  editProject((open) => deleteClip(open, 3n))
  await button('转场 2').click()
  await button('叠化').click()
  await button('应用到全部').click()
  await editsDone()
  await expect.element(page.getByText('已经应用到全部').last()).toBeVisible()
  // Checked only after the success message is visible; before it, a missing refusal would prove
  // nothing.
  expect(page.getByText('片头/片尾无法使用此转场').elements()).toEqual([])
})

test('a choice that the engine has not taken yet is applied to all', async () => {
  await button('转场 1').click()
  // Both taps fall while the project still has no transition, so the button must apply what the
  // user has chosen, not what is stored.
  const goOn = holdEdits()
  await button('叠黑').click()
  await button('应用到全部').click()
  goOn()
  const { FADE_BLACK } = VideoTransitionType
  // The last clip is too short for one.
  await expect
    .poll(() => clips().map(({ transitionParam }) => transitionParam?.type))
    .toEqual([FADE_BLACK, FADE_BLACK, undefined])
})

test('an effect that is still loading cannot be confirmed, but cancelled', async () => {
  // A promise that never settles keeps the effect loading for the whole test.
  vi.spyOn(effectPackage, 'bringEffect').mockReturnValue(new Promise(() => {}))
  openPanel(BottomDialogType.VideoEffect)
  await button('心跳').click()
  await button('确定').click()
  await expect.element(page.getByText('特效加载中，请稍后')).toBeVisible()
  // Clearing the effect ends the wait for it, and the same tick then closes the panel.
  await button('清除特效').click()
  await button('确定').click()
  await expect.element(button('清除特效')).not.toBeInTheDocument()
})

test('a subtitle begins at the playhead of the tap, even if the engine is slow', async () => {
  await button('剪辑').click()
  seek(1)
  // The copy is still waiting while the user goes on to add a subtitle. When it is done, it must
  // neither shift the subtitle's start nor scroll to the new clip.
  const goOn = holdEdits()
  await button('复制').click()
  await button('返回').last().click()
  await button('文字').click()
  await button('添加字幕').click()
  goOn()
  await expect
    .poll(() => project()?.subtitleAssets.map(({ base }) => base?.displayRange?.startTime))
    .toEqual([1])
  await expect.element(page.getByRole('textbox', { name: '字幕内容' })).toBeVisible()
  // Had the editor scrolled to the copy, the playhead would have left 1 s.
  expect(videoEditorPageState().currentTime.start).toBe(1)
  expect(clips()).toHaveLength(4)
})

test('sorting changes only the order of clips, and deselects one that moves away', async () => {
  selectElement(keyByType(VideoEditorTrackType.Video, 1n))
  await button('排序').click()
  const first = page.getByRole('button', { name: /00:03.*片段 1/ })
  await expect.element(first).toBeVisible()
  first.element().focus()
  // Moves the focused clip one place to the right, behind clip 2.
  await userEvent.keyboard('{ArrowRight}')
  // Changes a clip while the panel is open. Confirming must apply the new order to the project as
  // it is now, or this speed would be lost.
  editProject((open) => changeSpeed(open, 1n, 4))
  await button('确定').click()
  await expect.poll(ids).toEqual([2, 1, 3])
  expect(clips()[1]?.speed).toBe(4)
  // Clip 1 is no longer selected, so the deletion takes the clip under the playhead at 0, which is
  // now clip 2.
  await button('删除').click()
  await expect.poll(ids).toEqual([1, 3])
})

test('settings of the own sound apply to one clip, until they are applied to all', async () => {
  await button('音频').click()
  await button('原声').click()
  await button('大叔').click()
  await page.getByRole('switch').click()
  // A clip without settings counts as type 0 with the noise reduction off, the same as `plain`.
  const sounds = () =>
    clips().map(({ audiofilterModel: model }) => [
      Number(model?.audioChangeType ?? 0),
      model?.enableDenoise ?? false,
    ])
  const plain = [0, false]
  // The playhead is at 0, so only the first clip has the voice and the switch's setting so far.
  await expect.poll(sounds).toEqual([[5, true], plain, plain])
  await button('应用到全部').click()
  await expect.poll(sounds).toEqual([1, 2, 3].map(() => [5, true]))
})
