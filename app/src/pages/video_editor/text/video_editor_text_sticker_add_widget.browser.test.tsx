/*
 * Runs the text panel, the preview and the undo steps together against the real store. The project
 * and the React root are made once, so the tests share them and depend on their order: each begins
 * with the subtitles, and sometimes the open panel, that the one before has left.
 */
import { create } from '@bufbuild/protobuf'
import { createRoot } from 'react-dom/client'
import { beforeAll, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { closeTopPanel } from '#app/pages/video_editor/editing/close_top_panel.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { rollBackAction } from '#app/pages/video_editor/editing/roll_back.ts'
import * as OpenProjectActions from '#app/pages/video_editor/editing/state/actions_video_editor.ts'
import { VideoEditorPanelHost } from '#app/pages/video_editor/panels/video_editor_panel_host.tsx'
import { addSubtitle } from '#app/pages/video_editor/project/edits/add_subtitle.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { titlePartOf } from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import { updateData } from '#app/pages/video_editor/project/update_data.ts'
import { newVideoProject } from '#app/pages/video_editor/project/video_editor_project_utils.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { writeSubtitle } from '#app/pages/video_editor/text/subtitle_actions.ts'
import { videoLift } from '#app/pages/video_editor/text/subtitle_in_sight.ts'
import { VideoEditorPageStickerPreview } from '#app/pages/video_editor/text/video_editor_page_sticker_preview.tsx'
import { store } from '#app/redux/store.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { MediaSchema } from '#proto/gen/media_pb.js'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { phoneScreen, watchScreen } from '#toolkit/screen.ts'
import { finger } from '#toolkit/testing/hand.ts'

startEngine()
const photo = create(MediaSchema, { path: '/external/album/IMG_20260118_173512.jpg', type: 0 })
const subtitles = () => store.getState().videoState.projectWrapper?.subtitleAssets ?? []
const titles = () => subtitles().map(titlePartOf)
const scaleType = PhotoGenerateScaleType.VERTICAL_SCALE

// Sets up a project of two photos with empty subtitles, 1n at the start and 2n at 4. The height is
// set before the screen is watched, and the screen is watched before its width is used for the
// subtitles.
beforeAll(async () => {
  const screen = document.body.appendChild(document.createElement('div'))
  screen.style.height = '844px'
  watchScreen(screen)
  OpenProjectActions.newVideoProject(updateData(await newVideoProject([photo, photo])))
  const { width } = phoneScreen.value
  // Both subtitles are added within a single change: each addition gets the project that the
  // previous one returned.
  await changeProject((project) =>
    [0, 4].reduce(
      (changed, start, index) =>
        addSubtitle(changed, BigInt(index + 1), userTimeRange(start, 0), {
          scaleType,
          screenWidth: width,
        }),
      project,
    ),
  )
  createRoot(screen).render(
    <OverlayLayer>
      <div style={{ position: 'relative', width: 200, height: 354 }}>
        <VideoEditorPageStickerPreview />
      </div>
      <VideoEditorPanelHost />
    </OverlayLayer>,
  )
})

test('text, position and style of a subtitle are edited and undone independently', async () => {
  writeSubtitle(1n)
  const field = page.getByRole('textbox', { name: '字幕内容' })
  await field.fill('夏日')
  await expect.poll(() => titles()[0]?.content).toBe('夏日')
  // A drag upwards while the panel is open. It may start beside the text, as gestures count
  // anywhere on the video.
  await finger.down(100, 100)
  await finger.move(100, 80)
  await finger.move(100, 29)
  await finger.up()
  await expect.poll(() => subtitles()[0]?.offset?.dy).toBeLessThan(0.6)
  // Kept to show that neither the later style edits nor their undoing move the subtitle.
  const place = subtitles()[0]?.offset

  await page.getByRole('button', { name: '样式' }).click()
  await page.getByRole('switch', { name: '应用到全部字幕' }).click()
  // Turning the switch on changes nothing yet. The other subtitle follows only with the next
  // change of style.
  expect(titles()[1]?.textStyle?.color).toBe(0xfffcfcfe)
  await page.getByRole('button', { name: '#ffeb03ff' }).click()
  await page.getByRole('button', { name: '描边' }).click()
  await page.getByRole('button', { name: '#0b24feff' }).click()
  await field.fill('夏日限定')
  // The switch covers the style, never the words: the second subtitle stays empty.
  await expect.poll(() => titles().map((title) => title?.content)).toEqual(['夏日限定', ''])
  for (const title of titles()) {
    // The buttons name colours with the opacity last, while the project stores it first: #ffeb03ff
    // becomes 0xffffeb03.
    expect(title).toMatchObject({ textStyle: { color: 0xffffeb03 }, borderColor: 0xff0b24fe })
    // Picking a border colour is enough to get a border. No width has been set here.
    expect(title?.borderWidth).toBeGreaterThan(0)
  }
  expect(subtitles()[0]?.offset).toEqual(place)

  await page.getByRole('button', { name: '确定' }).click()
  await expect.element(field).not.toBeInTheDocument()

  // The drag splits the visit into separate steps. The first undo takes back the styles and the
  // longer text together, in both subtitles, and leaves the place and the first text.
  await rollBackAction()
  expect(titles().map((title) => [title?.content, title?.textStyle?.color])).toEqual([
    ['夏日', 0xfffcfcfe],
    ['', 0xfffcfcfe],
  ])
  expect(subtitles()[0]?.offset).toEqual(place)
  // The second undo takes back the drag alone, to the height of two thirds at which a subtitle
  // starts.
  await rollBackAction()
  expect(subtitles()[0]?.offset?.dy).toBeCloseTo(2 / 3)
})

test('the selected subtitle can be edited, and is deleted if it is left empty', async () => {
  writeSubtitle(2n)
  // Opening a subtitle also brings the playhead to its start.
  expect(store.getState().videoPageState.currentTime.start).toBeCloseTo(4, 1)
  const field = page.getByRole('textbox', { name: '字幕内容' })
  await field.fill('限时')
  await expect.poll(() => titles()[1]?.content).toBe('限时')
  await field.fill('')
  await page.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => subtitles().map(assetIdOf)).toEqual([1n])
  // The deletion on leaving can be undone like any other edit, and brings back the empty subtitle.
  await rollBackAction()
  expect(subtitles().map(assetIdOf)).toEqual([1n, 2n])

  writeSubtitle(2n)
  // Closing the panel without the confirm button must clear away an empty subtitle too.
  closeTopPanel()
  await expect.poll(() => subtitles().map(assetIdOf)).toEqual([1n])
})

test('when a subtitle is opened again, the caret is at its end', async () => {
  writeSubtitle(1n)
  const field = page.getByRole('textbox', { name: '字幕内容' })
  await field.fill('夏日')
  await page.getByRole('button', { name: '确定' }).click()
  // Waits until the field is gone, so that the next opening gets a new field and does not find the
  // old one with its caret.
  await expect.element(field).not.toBeInTheDocument()
  writeSubtitle(1n)
  await expect.element(field).toHaveFocus()
  // With the caret at the end, Backspace takes the last character and the new one replaces it. At
  // the start it would delete nothing, and the field would read 天夏日.
  await userEvent.keyboard('{Backspace}天')
  await expect.element(field).toHaveValue('夏天')
})

test('a double tap on a subtitle opens the keyboard, and so does its tab', async () => {
  const field = page.getByRole('textbox', { name: '字幕内容' })
  await expect.element(page.getByRole('button', { name: '删除文字' })).toBeVisible()
  const clicked = vi.fn()
  window.addEventListener('click', clicked)
  // The panel is still open from the test before, so this is the harder case: the first tap takes
  // the focus from the field, and the second has to bring it back.
  await finger.doubleTap(100, 100)
  // The last events of a finger, which could take the focus away again.
  await expect.poll(() => clicked.mock.calls.length).toBe(2)
  window.removeEventListener('click', clicked)
  await expect.element(field).toHaveFocus()

  // Takes the focus away but leaves the panel open, so that only the tab can give it back.
  field.element().blur()
  await page.getByRole('button', { name: '键盘' }).click()
  await expect.element(field).toHaveFocus()
  await page.getByRole('button', { name: '样式' }).click()
  await expect.element(field).not.toHaveFocus()
  await page.getByRole('button', { name: '键盘' }).click()
  await expect.element(field).toHaveFocus()
  await page.getByRole('button', { name: '确定' }).click()
  await expect.element(field).not.toBeInTheDocument()
})

test('sliders tell screen readers the numbers that are shown', async () => {
  writeSubtitle(1n)
  const slider = (name: string) => page.getByRole('slider', { name })
  // The shown number is the stored size divided by 1.25 and cut to a whole one, so 16 stands for
  // stored sizes from 20 up to, but not including, 21.25.
  await expect.element(slider('字号')).toHaveAttribute('aria-valuenow', '16')
  await page.getByRole('button', { name: '样式' }).click()
  await page.getByRole('button', { name: '描边' }).click()
  await page.getByRole('button', { name: '#0b24feff' }).click()
  await expect.element(slider('描边')).toHaveAttribute('aria-valuenow', '4')
  await page.getByRole('button', { name: '确定' }).click()
  await expect.element(slider('描边')).not.toBeInTheDocument()
})

test('the video moves up if the panel would cover the subtitle, and back', async () => {
  const screen = phoneScreen.value
  writeSubtitle(1n)
  const field = page.getByRole('textbox', { name: '字幕内容' })
  await field.fill('夏日')
  await expect.poll(() => titles()[0]?.content).toBe('夏日')
  // On the tall screen, without a keyboard, nothing is covered.
  expect(videoLift.value).toBe(0)
  // Set by hand in place of a real keyboard: 300 of 640 pixels are taken, which leaves 340 for the
  // video and the rest of the panel.
  phoneScreen.value = { ...screen, width: 360, height: 640, keyboard: 300 }
  await expect.poll(() => videoLift.value).toBeGreaterThan(0)
  // A second line makes the subtitle taller, so the lift for one line no longer does.
  const before = videoLift.value
  await field.fill('夏日限定\n全场五折')
  await expect.poll(() => videoLift.value).toBeGreaterThan(before + 20)
  await page.getByRole('button', { name: '确定' }).click()
  await expect.poll(() => videoLift.value).toBe(0)
  // The screen is shared by the whole module, so the measured one is put back.
  phoneScreen.value = screen
})
