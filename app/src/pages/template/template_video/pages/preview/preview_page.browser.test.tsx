/*
 * Opens the preview page in a browser with the engine running, and uses it as a user would, by
 * taps, clicks and the back button. The page is shown by the app's navigator in one frame that is
 * mounted once for all tests. Each test therefore opens its own page, and closes it and waits for
 * that before it ends, so that the next one finds only the first page. Whether the film plays is
 * asked of the engine, while the selected slot is read from the names of the buttons: 编辑 for the
 * selected one, 查看 for another.
 */
import { create } from '@bufbuild/protobuf'
import { createRoot } from 'react-dom/client'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { mvPreviewChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import PreviewPage from '#app/pages/template/template_video/pages/preview/preview_page.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import { replyWith } from '#app/service/network/testing/reply.ts'
import { losePictures } from '#host/engine/compositor/page_screens.ts'
import { saveFilm, savePhoto } from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { appState } from '#packages/page_lifecycle/index.ts'
import { files } from '#platform/files.ts'
import { textureCanvas } from '#platform/textures.ts'
import { changed } from '#proto/changed.ts'
import { MvAssetModelSchema } from '#proto/gen/template_pb.js'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { watchScreen } from '#toolkit/screen.ts'
import { finger, mouse } from '#toolkit/testing/hand.ts'
import { unawaited } from '#toolkit/unawaited.ts'

startEngine()
const resDir = '/temporary/template preview'
const settings = `${resDir}/settings.json`
const size = { width: 90, height: 160 }

/** The end of the second slot in seconds, so late that the film does not restart during a test. */
const end = 600
/**
 * The first slot is visible from 0 to 2 seconds, the second from 2 to 600. A film that plays from
 * the start thus selects the second slot after two seconds.
 */
const slots = [0, 2].map((startTime) => ({
  refId: `from ${startTime}`,
  ...size,
  visibleTime: [{ startTime, endTime: startTime === 0 ? 2 : end }],
  replaceFile: { path: `${resDir}/photo.png` },
}))
/**
 * The times for taps, 1 and 3 seconds, each lie within the slot they belong to, so a tap leads to
 * 1000 or 3000 on the slider.
 */
const mvAssetModel = create(MvAssetModelSchema, {
  resDir,
  ...size,
  replaceableAssets: slots,
  timeOfUserPictures: [1, 3],
  totalTime: end,
  realTime: end,
})

beforeAll(async () => {
  // All is painted white, so that a drawn picture can be told from an emptied canvas by its
  // brightness.
  const paint = (context: OffscreenCanvasRenderingContext2D) => {
    context.fillStyle = 'white'
    context.fillRect(0, 0, 90, 160)
  }
  await savePhoto(`${resDir}/photo.png`, 90, 160, paint)
  await saveFilm(`${resDir}/templateVideo.mp4`, { ...size, seconds: 4, paint })
  // Each layer has the `refId` of its slot, which links the two. The layers last for the whole
  // film; only `visibleTime` tells the slots apart.
  const layers = slots.map(({ refId }) => ({
    refId,
    x: 0,
    y: 0,
    ...size,
    times: [[0, end]],
    picture: 'photo.png',
  }))
  await files.writeText(`${resDir}/layers.json`, JSON.stringify({ ...size, duration: end, layers }))

  // Not awaited, since the promise of `push` ends only when the page is closed, and this page
  // stays below those of the tests.
  unawaited(appNavigator.push({ name: '/', view: '首页' }), 'the first page')
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.cssText = 'position: fixed; inset: 0'
  watchScreen(frame)
  createRoot(frame).render(
    <OverlayLayer>
      <NavigatorView navigator={appNavigator} />
    </OverlayLayer>,
  )
})
// Written anew each time because one test removes the file, and might fail before it has put it
// back.
beforeEach(() => files.writeText(settings, '{}'))

/**
 * The result ends when the page has closed, so tests keep it and await it last. Awaiting it at
 * once would block them.
 */
const open = (changes: { timeOfUserPictures?: number[] } = {}) =>
  appNavigator.push({
    name: 'preview',
    transition: 'none',
    view: <PreviewPage mvAssetModel={changed(mvAssetModel, changes)} />,
  })
const button = (name: string) => page.getByRole('button', { name, exact: true })
const isPlaying = async () => (await mvPreviewChannelApi.isPlaying()).value

test('the row of slots follows the film, and a tap on a slot moves the film', async () => {
  const closed = open()
  // Nothing has been tapped yet: the film has played past 2 seconds by itself and selected the
  // second slot.
  await expect.element(button('编辑素材 2')).toBeVisible()
  // The second of two quick taps is not meant to edit the slot.
  const first = button('查看素材 1').element().getBoundingClientRect()
  await finger.doubleTap(first.x + 20, first.y + 20)
  await expect.element(page.getByRole('slider')).toHaveAttribute('aria-valuenow', '1000')
  expect(await isPlaying()).toBe(false)
  // The film reaches the slot between press and release: the tap selects it, and does not edit it.
  const next = button('查看素材 2').element()
  const { x, y } = next.getBoundingClientRect()
  await mouse.down(x + 20, y + 20)
  // The event is dispatched directly because the mouse is still held down on the slot. The film
  // goes on from 1 second and reaches the second slot at 2.
  button('播放')
    .element()
    .dispatchEvent(new MouseEvent('click', { bubbles: true }))
  await expect.element(button('编辑素材 2')).toBeVisible()
  await mouse.up()
  await expect.element(page.getByRole('slider')).toHaveAttribute('aria-valuenow', '3000')
  expect(await isPlaying()).toBe(false)

  // The back button only opens the question; the answer closes the page.
  await button('返回').click()
  await button('取消').click()
  await button('返回').click()
  await button('直接退出').click()
  await closed
})

test('a tap selects a slot even if another one is visible at its time', async () => {
  // At 1.98 seconds the first slot is still visible, so the seek to 1980 selects that one.
  // `choose` must then set the tapped slot last.
  const closed = open({ timeOfUserPictures: [1, 1.98] })
  // Otherwise the film might reach the second slot before the click, and its button would no
  // longer be called 查看.
  await button('暂停').click()
  await button('查看素材 2').click()
  await expect.element(button('编辑素材 2')).toBeVisible()
  appNavigator.pop()
  await closed
})

test('a preview that was paused at a slot is still paused after an export', async () => {
  // With a user who has this right, the export gets past both checks of `tryExport` and fails only
  // later, at the network.
  AccountManager.instance.user = loggedInUser(undefined, ['MAKE_TEMPLATE_VIDEO'])
  replyWith(null)
  const closed = open()
  await expect.element(button('编辑素材 2')).toBeVisible()
  await button('查看素材 1').click()
  await button('导出').click()
  await expect.element(page.getByText('网络状况异常')).toBeVisible()
  // Time enough to start playing.
  await new Promise((resolve) => setTimeout(resolve, 300))
  // Asked once after the wait, not polled: a poll would succeed at once, even if the film started
  // a moment later.
  expect(await isPlaying()).toBe(false)
  await expect.element(page.getByRole('slider')).toHaveAttribute('aria-valuenow', '1000')
  appNavigator.pop()
  await closed
})

test('a paused preview that the phone has emptied while the app was hidden is drawn again', async () => {
  const pausing = vi.spyOn(mvPreviewChannelApi, 'pause')
  const closed = open()
  await button('暂停').click()
  // By then the engine has drawn the last picture.
  await expect.poll(() => pausing.mock.settledResults[0]?.type).toBe('fulfilled')
  // Shrinks the whole canvas to one pixel and reads its red part: about 255 for the white film, 0
  // for an empty canvas.
  const brightness = () => {
    const context = new OffscreenCanvas(1, 1).getContext('2d')
    context?.drawImage(document.querySelector('canvas') as HTMLCanvasElement, 0, 0, 1, 1)
    return context?.getImageData(0, 0, 1, 1).data[0]
  }
  await expect.poll(brightness).toBeGreaterThan(200)
  appState.value = 'paused'
  losePictures()
  await expect.poll(brightness).toBe(0)
  // Coming back calls `showAgain`, which seeks to the present position. That draws the frame
  // without playing it.
  appState.value = 'resumed'
  await expect.poll(brightness).toBeGreaterThan(200)
  expect(await isPlaying()).toBe(false)
  appNavigator.pop()
  await closed
})

test('a preview whose slot was tapped while it opened can be played', async () => {
  const create = mvPreviewChannelApi.createPreview
  const creating = vi.spyOn(mvPreviewChannelApi, 'createPreview')
  creating.mockImplementationOnce(async (size) => {
    // No texture is set yet, so `choose` can only leave its time for `open` to use, and the
    // preview is to stay paused. The button to play must still work after that.
    await button('查看素材 2').click()
    return create(size)
  })
  const closed = open()
  await button('播放').click()
  creating.mockRestore()
  await expect.element(button('暂停')).toBeVisible()
  appNavigator.pop()
  await closed
})

test('a preview that has failed to open can be tried again', async () => {
  // Without its settings the template cannot be loaded. The player stays closed, so the next
  // `show` opens it from the beginning.
  await files.remove(settings)
  const closed = open()
  await expect.element(page.getByText('数据异常')).toBeVisible()
  await files.writeText(settings, '{}')
  await button('刷新').click()
  await expect.element(button('暂停')).toBeVisible()
  appNavigator.pop()
  await closed
})

test('a preview that opens after the user has left does not play', async () => {
  const creating = vi.spyOn(mvPreviewChannelApi, 'createPreview')
  const closed = open()
  // Waits until the call has been made, not until it has ended, so that the user leaves while the
  // preview is still being created.
  await expect.poll(() => creating.mock.results.length).toBe(1)
  appNavigator.pop()
  await closed
  const created = creating.mock.results[0]?.value
  const { texture } = await created
  // `close` waits in the player's queue behind `open`. The texture may therefore exist for a
  // moment before it is released.
  await expect.poll(() => textureCanvas(Number(texture))).toBe(undefined)
  expect(await isPlaying()).toBe(false)
})
