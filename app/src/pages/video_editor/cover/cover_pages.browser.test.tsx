/*
 * Tests the cover's pages within the running editor, which is opened once with a single photo.
 * Taps lead through the pages, and the results are read from the store, from the written files and
 * from pixels. The tests share this project, so the cover, the title and the format left by one
 * are what the next begins with, and a test must end on the editor's page. That is why covers are
 * compared with a path read at the start of the test.
 */
import { create } from '@bufbuild/protobuf'
import { createRoot } from 'react-dom/client'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { cdp, page } from 'vitest/browser'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { renewCover } from '#app/pages/video_editor/cover/cover.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import { seekToTime, updatePreview } from '#app/pages/video_editor/editing/preview_control.ts'
import { placeTransition } from '#app/pages/video_editor/project/edits/place_transition.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { store } from '#app/redux/store.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { kRoutes } from '#app/routers/root_page.q.ts'
import { openVideoEditor } from '#app/routers/video_editor_pages.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { losePictures } from '#host/engine/compositor/page_screens.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { files } from '#platform/files.ts'
import { textureCanvas } from '#platform/textures.ts'
import { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import { MediaSchema } from '#proto/gen/media_pb.js'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { watchScreen } from '#toolkit/screen.ts'
import { unawaited } from '#toolkit/unawaited.ts'

// A busy machine takes longer for a cover than users would wait.
vi.mock('#toolkit/with_timeout.ts', () => ({
  // Hands the work back as it is, so the limit of 3000 ms in `renewCover` doesn't apply here.
  withTimeout: (work: Promise<unknown>) => work,
}))

startEngine()
const photo = create(MediaSchema, { path: '/external/album/IMG_20260118_173512.jpg', type: 0 })
/**
 * Reads the store anew on every call, so that polling sees later states.
 */
const cover = () => store.getState().videoState.projectWrapper?.coverModel
const isReady = () =>
  expect.poll(() => Boolean(store.getState().videoPageState.coverData)).toBe(true)
/**
 * Pages below the top one can still be in the document, and 保存 occurs both on the page of the text
 * and on that of the cover. The last match belongs to the page opened last.
 */
const tap = (name: string) => page.getByRole('button', { name, exact: true }).last().click()
const words = page.getByRole('textbox', { name: '主标题' })

/**
 * Expects the page with the title's styles to be open, and returns when the text field is gone, so
 * that the next tap doesn't hit the page that is closing.
 */
async function write(title: string) {
  await tap('修改文字')
  await words.fill(title)
  await tap('保存')
  await expect.element(words).not.toBeInTheDocument()
}

beforeAll(async () => {
  await SpUtil.open()
  appNavigator.init({ pages: kRoutes, interceptors: [] })
  unawaited(appNavigator.push({ name: '/', view: '首页' }), 'the first page')
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.height = '844px'
  watchScreen(frame)
  createRoot(frame).render(
    <OverlayLayer>
      <NavigatorView navigator={appNavigator} />
    </OverlayLayer>,
  )
  unawaited(openVideoEditor([photo], PhotoGenerateScaleType.VERTICAL_SCALE), 'the editor')
})
// The first cover is drawn some time after the editor opens. Without this wait, the first test
// could read no path as `before` and then take the first cover for a changed one.
beforeEach(isReady)

/** The brightness of the cover at a point, from 0 to 255. */
async function brightness(x: number, y: number): Promise<number> {
  const bytes = await files.read(cover()?.base?.path ?? '')
  return brightnessOf(await createImageBitmap(new Blob([bytes as BufferSource])), x, y)
}

/**
 * Gives -1 while there is no canvas, so that a poll for 0, which is black, can't succeed before
 * there is a picture.
 */
function previewBrightness(): number {
  const canvas = textureCanvas(store.getState().videoPageState.texture)
  return canvas ? brightnessOf(canvas, 0.5, 0.5) : -1
}

/**
 * `x` and `y` are fractions of the width and height. The picture is shifted until the wanted point
 * lies on the only pixel of the canvas: for 400 by 800 pixels and the point 0.5, 0.465 the shift
 * is -200, -372.
 */
function brightnessOf(picture: ImageBitmap | HTMLCanvasElement, x: number, y: number): number {
  const context = new OffscreenCanvas(1, 1).getContext('2d')
  context?.drawImage(picture, -x * picture.width, -y * picture.height)
  // Takes the strongest of red, green and blue; the slice drops the opacity, which would be 255
  // for any opaque picture.
  return Math.max(...(context?.getImageData(0, 0, 1, 1).data.slice(0, 3) ?? []))
}

test('a cover gets a title, loses it again, and is drawn again for another format', async () => {
  const before = cover()?.base?.path
  // A point within the title's block, above its letters.
  const beside = [0.5, 0.465] as const
  // The photo is below 200 here and the title's block above 230 later, so small differences in
  // drawing can't be mistaken for the title.
  expect(await brightness(...beside)).toBeLessThan(200)
  await tap('修改封面')
  await tap('添加封面样式')
  await tap('样式 3')
  await write('夏日限定')
  await tap('完成')
  await tap('保存')
  await expect.poll(() => cover()?.base?.path).not.toBe(before)
  expect(cover()?.coverModelList).toHaveLength(1)
  expect(await files.exists(cover()?.coverPictureOriginPath ?? '')).toBe(true)
  expect(await brightness(...beside)).toBeGreaterThan(230)

  await tap('修改封面')
  await tap('添加封面样式')
  // This style is already chosen, so the tap removes the title.
  await tap('样式 3')
  await tap('完成')
  await tap('保存')
  await expect.poll(() => cover()?.coverModelList).toEqual([])
  expect(cover()?.coverPictureOriginPath).toBe('')
  // `storeCover` sets the path and the titles in one edit, so once the list is empty, this is
  // already the path of the new cover.
  const upright = cover()?.base?.path
  // The content stays the same; what makes `renewCover` draw again is the other width of the
  // project.
  await updatePreview(PhotoGenerateScaleType.LANDSCAPE_SCALE)
  await expect.poll(() => cover()?.base?.path).not.toBe(upright)
})

test('a cover that cannot be drawn for another format stays, and is drawn later, without a message', async () => {
  const before = cover()?.base?.path
  // Writing fails until the mock is restored. `renewCover` catches such a failure and logs it, so
  // the project keeps its cover.
  const write = vi.spyOn(files, 'write').mockRejectedValue(new Error('the phone is full'))
  const { VERTICAL_SCALE, LANDSCAPE_SCALE } = PhotoGenerateScaleType
  const { scaleType } = store.getState().videoPageState
  // Takes whichever format isn't in use, as a change to the current one would give no reason to
  // draw.
  await updatePreview(scaleType === VERTICAL_SCALE ? LANDSCAPE_SCALE : VERTICAL_SCALE)
  // The mock may go only after a write has failed; restored earlier, it would let the first
  // attempt succeed.
  await expect.poll(() => write.mock.calls.length).toBeGreaterThan(0)
  write.mockRestore()
  // Drawings run one after the other, so this one waits for the failed one. It then finds that the
  // stored cover was drawn for another width and draws it again.
  await renewCover()
  expect(cover()?.base?.path).not.toBe(before)
  expect(page.getByRole('status').query()).toBeNull()
})

test('a title that was removed by a tap on its style comes back by the next tap', async () => {
  await tap('修改封面')
  await tap('添加封面样式')
  await tap('样式 2')
  await write('夏日限定')
  await tap('样式 2')
  await expect.element(page.getByRole('button', { name: '修改文字' })).not.toBeInTheDocument()
  await tap('样式 2')
  await tap('修改文字')
  await expect.element(words).toHaveValue('夏日限定')
  // Three pages lie above the editor: the cover, its styles and the text. They are left one by
  // one, without saving.
  for (let covers = 3; covers > 0; covers -= 1) await appNavigator.maybePop()
})

test('the counter of a title leaves out a word that an input method is composing', async () => {
  await tap('修改封面')
  await tap('添加封面样式')
  await tap('样式 2')
  await tap('修改文字')
  // The input commands below go to the focused element, so the field must have the focus first.
  await expect.element(words).toHaveFocus()
  const rest = page.getByRole('status')
  // Puts text into the field that isn't committed yet: the field holds three letters, while the
  // counter still has to show 100.
  await cdp().send('Input.imeSetComposition', { text: 'xia', selectionStart: 3, selectionEnd: 3 })
  await expect.element(words).toHaveValue('xia')
  await expect.element(rest).toHaveTextContent('100')
  // Committing replaces the three letters by one character, which brings the counter to 99.
  await cdp().send('Input.insertText', { text: '夏' })
  await expect.element(rest).toHaveTextContent('99')
  for (let covers = 3; covers > 0; covers -= 1) await appNavigator.maybePop()
})

test('saving twice or leaving at once leads back to the editor, with a cover', async () => {
  const before = cover()?.base?.path
  await tap('修改封面')
  // The second click arrives while the first save may still be running, and must not close a
  // further page.
  await page.getByRole('button', { name: '保存' }).dblClick()
  await expect.poll(() => cover()?.base?.path).not.toBe(before)
  await expect.poll(() => page.getByRole('button', { name: '保存' }).elements()).toEqual([])
  await tap('修改封面')
  const second = cover()?.base?.path
  await tap('保存')
  // Leaves while the cover may still be being drawn; the poll below expects it to reach the
  // project all the same.
  await appNavigator.maybePop()
  await expect.poll(() => cover()?.base?.path).not.toBe(second)
  await expect.poll(() => appNavigator.top?.name).toBe('plumo://dock/video/editor')
  expect(await files.exists(cover()?.base?.path ?? '')).toBe(true)
})

test('choosing a cover does not scroll the timeline', async () => {
  seekToTime(userTimeRange(1, 0))
  // Collects the start times seen at any change of the store, so that a jump that is undone at
  // once shows up too.
  const times = new Set<number>()
  const unsubscribe = store.subscribe(() => {
    times.add(store.getState().videoPageState.currentTime.start)
  })
  const before = cover()?.base?.path
  await tap('修改封面')
  await tap('保存')
  await expect.poll(() => cover()?.base?.path).not.toBe(before)
  await expect.poll(() => appNavigator.top?.name).toBe('plumo://dock/video/editor')
  unsubscribe()
  // Besides ruling out other times, this requires that the store has changed at least once during
  // the visit.
  expect([...times]).toEqual([1])
})

test('a preview that the phone has emptied while the app was hidden is drawn again', async () => {
  // `null` stands for the editor itself. Each tap then opens a page on top of the previous one, so
  // three previews are checked in turn, and both pages are popped after the loop.
  for (const opener of [null, '修改封面', '添加封面样式']) {
    if (opener) await tap(opener)
    await expect.poll(previewBrightness).toBeGreaterThan(50)
    appState.value = 'paused'
    // A picture that is still being drawn may come after the loss.
    const emptied = () => {
      losePictures()
      return previewBrightness()
    }
    await expect.poll(emptied).toBe(0)
    // The picture was lost while the app was paused, so only the return to the app can bring it
    // back.
    appState.value = 'resumed'
    await expect.poll(previewBrightness).toBeGreaterThan(50)
  }
  appNavigator.popUntil(({ name }) => name === 'plumo://dock/video/editor')
})

test('the cover page shows frames without their fades, and the editor with them', async () => {
  const { FADE_BLACK } = VideoTransitionType
  await changeProject((project) => placeTransition(project, 0, FADE_BLACK).project)
  seekToTime(userTimeRange(0, 0))
  // The fade has just begun at time 0, so the editor is black there. This makes the bright frame
  // on the cover page a clear sign that the fade is left out.
  await expect.poll(previewBrightness).toBe(0)
  await tap('修改封面')
  await expect.poll(previewBrightness).toBeGreaterThan(50)
  // Leaving without saving must bring the fade back to the editor's preview.
  await appNavigator.maybePop()
  await expect.poll(previewBrightness).toBe(0)
})
