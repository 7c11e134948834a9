/*
 * Drives the picker in a browser, from the functions that open it to the callbacks that take over
 * the picks. The tests share one navigator and one album with a clip and three photos, and address
 * items by their position there, so they depend on its order and on cleaning up after themselves.
 * An opened picker is not awaited at once, because its promise settles only when it closes. Where
 * timing matters, the spied album function gets a promise that the test settles itself, or never.
 * The last test deletes a shared photo for good.
 */
import { create } from '@bufbuild/protobuf'
import { createRoot } from 'react-dom/client'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { transCodeChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { TabMode } from '#app/pages/media/photo_pick_options.ts'
import type { PickModel } from '#app/pages/media/pick_model.ts'
import { albumPicture } from '#app/pages/media/pictures/small_pictures.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import {
  type AddClips,
  openBatchReplacePicker,
  openClipPicker,
  openEditorPicker,
  openTemplatePicker,
  type TakeOverPicks,
} from '#app/routers/photo_pick_pages.ts'
import { kRoutes } from '#app/routers/root_page.q.ts'
import { saveFilm, savePhoto, withoutPictures } from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { getFullSizeFile } from '#packages/plumo_album/index.ts'
import { files } from '#platform/files.ts'
import { ParseMvDataResultSchema } from '#proto/gen/template_preview_pb.js'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { finger } from '#toolkit/testing/hand.ts'
import { unawaited } from '#toolkit/unawaited.ts'

// With `spy`, the module keeps its real behaviour, but calls are recorded and single ones can be
// replaced.
vi.mock('#packages/plumo_album/index.ts', { spy: true })
startEngine()
const folder = '/external/album/picker'

beforeAll(async () => {
  const paint = () => {}
  // The album is sorted by time, the newest first, and then by name in reverse.
  await saveFilm(`${folder}/a.mp4`, { width: 64, height: 64, seconds: 1, paint })
  // Saved one after the other, so the newest is last: `照片 1` is d.png, `照片 2` is c.png, `照片 3` is
  // b.png, and the clip a.mp4 comes fourth. The expected results below rest on this.
  for (const name of ['b', 'c', 'd']) await savePhoto(`${folder}/${name}.png`, 64, 64, paint)

  appNavigator.init({ pages: kRoutes, interceptors: [] })
  unawaited(appNavigator.push({ name: 'start', view: '首页' }), 'the first page')
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.cssText = 'position: fixed; inset: 0'
  createRoot(frame).render(
    <OverlayLayer>
      <NavigatorView navigator={appNavigator} />
    </OverlayLayer>,
  )
})

// The condition accepts no page, so whatever a test has left open is closed before the next one.
// The start page remains.
beforeEach(() => appNavigator.popUntil(() => false))

const button = (name: string | RegExp) => page.getByRole('button', { name })
/**
 * Retries until the text is visible, so it also serves to wait for a step to finish.
 */
const tip = (text: string) => expect.element(page.getByText(text)).toBeVisible()

/** Opens the album of this test, which has none of the other files on the phone. */
async function chooseAlbum() {
  await button('最近项目').click()
  await button(/^picker/).click()
  // Waiting for the fourth item ensures that the positions are those of this album before anything
  // is tapped.
  await expect.element(button('视频 00:01 4')).toBeVisible()
}

/** A template with slots of these heights. */
const template = (type: string, heights: readonly number[]): PickModel => ({
  parseMvDataResult: create(ParseMvDataResultSchema, {
    replaceableAssets: heights.map((height) => ({
      width: 32,
      height,
      visibleTime: [{ startTime: 0, endTime: 1 }],
    })),
  }),
  photoMv: {
    templateId: '1',
    type,
    resDir: '',
    features: [],
    timeOfUserPictures: [],
    timeOfCover: 0,
    overlapTimeOfTail: 0,
  },
  fromTemplate: true,
})

type Picked = Parameters<TakeOverPicks>[0]

/**
 * Shortens each crop to its file name and slot height, such as `b.png 32` for b.png in a slot 32
 * high.
 */
const crops = ({ cropInfoDataList }: Picked) =>
  cropInfoDataList.map(({ cropInfoOrigin: { path, reqHeight }, cropInfoTransCode }) => {
    // Checked on the way: the made file has the height of its slot and is centred.
    expect(cropInfoTransCode).toMatchObject({ reqHeight, positionX: 50 })
    return `${path.slice(folder.length + 1)} ${reqHeight}`
  })

test('each pick fills its slot; the picks stay if the template fails to take them', async () => {
  const takenOver: Picked[] = []
  // Awaited only at the end, after the second import has called `closePicker`.
  const closed = openTemplatePicker(
    template('mv_mix', [32, 48, 64]),
    TabMode.MIX,
    async (picked, closePicker) => {
      takenOver.push(picked)
      // Fails only the first time, so the second import shows whether the picks have survived.
      if (takenOver.length === 1) throw new Error('the template is broken')
      closePicker()
    },
  )
  await chooseAlbum()
  await tip('请选择3个素材')
  // Taps faster than the phone can provide the files. The second on a photo is no second pick.
  for (const photo of ['照片 1', '照片 2', '照片 2', '照片 3']) {
    // A direct click on the element skips the waiting that a locator's click does, so the taps
    // follow each other immediately.
    const element = button(photo).first().element() as HTMLElement
    element.click()
  }
  await tip('已经选择完成')
  await button('移除素材 1').click()
  await tip('已选择2/3张照片')
  // With two of three slots filled this import must do nothing; the expectation at the end would
  // reveal an additional call.
  await button('导入').click()
  await expect.element(button('移除素材 3')).toBeVisible()
  // Slot 1 is free again while c.png and b.png keep slots 2 and 3. So b.png fills slot 1 as well
  // and is used twice, at heights 32 and 64.
  await button('照片 3').click()
  await tip('已经选择完成')

  await button('导入').click()
  await tip('操作失败，请重试')
  await button('导入').click()
  await closed
  // Two equal entries: the failed attempt and the repeated one got the same crops.
  expect(takenOver.map(crops)).toEqual(Array(2).fill(['b.png 32', 'c.png 48', 'b.png 64']))
})

test('a picked photo that was deleted is marked, and can be replaced', async () => {
  const gone = `${folder}/b.png`
  const taken: string[] = []
  const closed = openTemplatePicker(
    template('mv_mix', [32, 48]),
    TabMode.MIX,
    async (picked, closePicker) => {
      taken.push(...crops(picked))
      closePicker()
    },
  )
  await chooseAlbum()
  await button('照片 2').click()
  await button('照片 3').click()
  // Opens once the phone has provided both.
  await button('已选素材 2').click()
  await expect.element(button('选择')).toBeVisible()
  appNavigator.pop()
  // Moves b.png, the second pick, out of the album after its file was provided, so only the import
  // can notice.
  await files.rename(gone, '/temporary/gone.png')
  await button('导入').click()
  // Cancelling the dialog leads back to the picker, where the failed pick is now marked.
  await page.getByRole('alertdialog').getByRole('button', { name: '取消' }).click()
  await expect.element(button('已选素材 2，已不存在')).toBeVisible()
  await button('移除素材 2').click()
  // d.png takes over the free second slot, hence `d.png 48` next to the untouched `c.png 32`.
  await button('照片 1').click()
  await tip('已经选择完成')
  await button('导入').click()
  await closed
  expect(taken).toEqual(['c.png 32', 'd.png 48'])
  // Other tests count on b.png as the third photo.
  await files.rename('/temporary/gone.png', gone)
})

test('a photo movie accepts fewer pictures than slots, and lets the user pick again', async () => {
  let first: Picked | undefined
  const opened = openTemplatePicker(
    template('mv_photo_movie_mix', [32, 48, 64]),
    TabMode.MIX,
    async (picked, closePicker) => {
      first = picked
      closePicker()
    },
  )
  await chooseAlbum()
  await button('照片 1').click()
  await button('移除素材 1').click()
  await expect.element(button('移除素材 1')).not.toBeInTheDocument()
  // Confirms while the photo is still loading.
  for (const name of ['照片 2', '导入']) {
    // Both clicks happen before the file can arrive, so the import has to wait for the pick
    // instead of finding none.
    const element = button(name).element() as HTMLElement
    element.click()
  }
  await opened
  if (!first) throw new Error('nothing was taken over')
  // One pick is enough for this type of template, whereas `mv_mix` wants every slot filled.
  expect(crops(first)).toEqual(['c.png 32'])

  // The earlier result is the input here: its media and crops are restored as picks. What
  // `closePicker` receives becomes the result of the opening promise.
  const replaced = openBatchReplacePicker<readonly string[]>(first, async (picked, closePicker) =>
    closePicker(crops(picked)),
  )
  await chooseAlbum()
  await expect.element(button('已选素材 1')).toBeVisible()
  await button('照片 1').click()
  await expect.element(button('移除素材 2')).toBeVisible()
  await button('导入').click()
  // The restored c.png keeps slot 1, and the new d.png gets slot 2 with height 48.
  expect(await replaced).toEqual(['c.png 32', 'd.png 48'])
})

test('the crop page does not open if the user leaves while the clip is loading', async () => {
  const closed = openTemplatePicker(template('mv_mix', [32]), TabMode.MIX, async () => {})
  await chooseAlbum()
  // The last preview button belongs to the clip, the fourth item.
  const preview = button('预览').last().element() as HTMLElement
  preview.click()
  // Leaves right after the tap, without waiting for the crop page.
  appNavigator.pop()
  await closed
  await expect.element(button('导入')).not.toBeInTheDocument()
  expect(appNavigator.top?.name).toBe('start')
})

test('a template is not opened over another page that a link has opened meanwhile', async () => {
  const taken = vi.fn(async () => {})
  unawaited(openTemplatePicker(template('mv_mix', [32]), TabMode.MIX, taken), 'picking')
  await chooseAlbum()
  await button('照片 1').click()
  await tip('已经选择完成')
  // Bound before the spy is installed, so that the replacement can still start the real work.
  const start = transCodeChannelApi.startTransCode.bind(transCodeChannelApi)
  // Pushes a page at the moment the work starts. The files are made as usual, but the picker is no
  // longer in front when they are ready, so the import ends without handing them over.
  vi.spyOn(transCodeChannelApi, 'startTransCode').mockImplementationOnce((request) => {
    unawaited(appNavigator.push({ name: 'link', view: '链接' }), 'a link')
    return start(request)
  })
  await button('导入').click()
  await tip('链接')
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  expect(taken).not.toHaveBeenCalled()
  // Back in the picker the pick is still there, and the second import runs undisturbed.
  appNavigator.pop()
  await button('导入').click()
  // Polls, since this callback never closes the picker and there is no promise to await.
  await expect.poll(() => taken).toHaveBeenCalledOnce()
})

test('a clip that cannot be decoded is marked in the album and in the preview', async () => {
  const foreign = '/external/album/foreign'
  const film = await files.read(`${folder}/a.mp4`)
  // A separate folder makes it an album of its own, so the shared one keeps its four items.
  await files.write(`${foreign}/film.mp4`, withoutPictures(film))
  unawaited(openEditorPicker(), 'picking')
  await button('最近项目').click()
  await button(/^foreign/).click()
  await tip('无法显示')
  await button('预览').click()
  await tip('此手机无法解码该素材，请更换素材')
  // The preview lies above the picker, so its close button is the last of those with this name.
  await button('关闭').last().click()
  await files.remove(foreign)
})

test('what the user edits after picking it is taken as it is then', async () => {
  const edited = '/external/album/edited'
  async function save(width: number, height: number) {
    const paint = () => {}
    await savePhoto(`${edited}/photo.png`, width, height, paint)
    await saveFilm(`${edited}/film.mp4`, { width, height, seconds: 1, paint })
  }
  async function pickBoth() {
    await button('最近项目').click()
    await button(/^edited/).click()
    await button(/^照片/).click()
    await button(/^视频/).click()
    await expect.element(button('移除素材 2')).toBeVisible()
  }
  await save(64, 32)
  const addClips = vi.fn<AddClips>(async () => {})
  const added = openClipPicker(addClips)
  await pickBoth()
  // Replaces both files after they were picked at 64 by 32. The import has to read them again to
  // arrive at 128 by 256.
  await save(128, 256)
  await button('完成').click()
  await added
  const size = { width: 128, height: 256 }
  expect(addClips.mock.calls).toMatchObject([[[size, size]]])

  const crops: unknown[] = []
  const closed = openTemplatePicker(
    template('mv_mix', [32, 32]),
    TabMode.MIX,
    async ({ cropInfoDataList }, closePicker) => {
      crops.push(...cropInfoDataList.map(({ cropInfoOrigin }) => cropInfoOrigin))
      closePicker()
    },
  )
  await pickBoth()
  await save(64, 64)
  await button('导入').click()
  await closed
  // A photo 64 wide fits the slot of 32 at 50 percent, which is the size saved last, not the one
  // at the time of picking.
  expect(crops).toMatchObject([{ scaleX: 50 }, { scaleX: 0 }])
  await files.remove(edited)
})

test('the preview shows a photo as it has been edited', async () => {
  const edited = '/external/album/edited'
  const save = (width: number) => savePhoto(`${edited}/photo.png`, width, 64, () => {})
  await save(64)
  unawaited(openEditorPicker(), 'picking')
  await button('最近项目').click()
  await button(/^edited/).click()
  // The first round shows the photo at width 64; the second replaces it under the same path, where
  // a remembered picture would still be 64 wide.
  for (const width of [64, 32]) {
    await save(width)
    await button('预览').click()
    // `naturalWidth` is the width of the decoded picture, whatever size the page gives it.
    const photo = () => document.querySelector<HTMLImageElement>('img[src*="edited/photo"]')
    await expect.poll(() => photo()?.naturalWidth).toBe(width)
    await button('关闭').last().click()
    // The old image must be gone first, or the next round could find it instead of the new one.
    await expect.poll(photo).toBeNull()
  }
  await files.remove(edited)
})

test('keys reach the open list of albums, not what it covers, and close it', async () => {
  unawaited(openEditorPicker(), 'picking')
  await chooseAlbum()
  const name = page.getByText('picker', { exact: true }).first()
  await name.click()
  const albums = page.getByRole('region', { name: '相册' })
  await expect.element(albums).toHaveFocus()
  await userEvent.keyboard('{Tab}')
  // Tab moves the focus within the list and not to the covered page.
  expect(albums.element().contains(document.activeElement)).toBe(true)
  await userEvent.keyboard('{Escape}')
  // Escape returns the focus to the name that had opened the list.
  await expect.element(name).toHaveFocus()
  await expect.element(albums).not.toBeInTheDocument()
})

// Both ways may end the wait but not close the picker, not even the second click of the double
// click: the test goes on in it.
test.each([
  ['close button', () => button('关闭').dblClick()],
  ['back key', () => appNavigator.maybePop()],
])('the %s ends a long wait for the phone, and the picks stay', async (_, goBack) => {
  unawaited(openEditorPicker(), 'picking')
  await chooseAlbum()
  const spinner = page.getByRole('progressbar')
  // That of the album.
  await expect.element(spinner).not.toBeInTheDocument()
  let provide = () => {}
  // The executor runs at once, so `provide` already holds the resolving function when it is called
  // below.
  const first = new Promise<string>((resolve) => {
    provide = () => resolve(`${folder}/d.png`)
  })
  const asked = vi.mocked(getFullSizeFile).mockClear()
  // The first file arrives on demand, the second never does, so only going back can end that wait.
  // Later calls reach the real function again.
  asked.mockReturnValueOnce(first).mockReturnValueOnce(new Promise(() => {}))
  await button('照片 1').click()
  await button('照片 2').click()
  await expect.element(spinner).toBeVisible()
  provide()
  // The wait for the second one has just begun.
  await expect.poll(() => asked, { interval: 5 }).toHaveBeenCalledTimes(2)
  await goBack()
  await expect.element(spinner).not.toBeInTheDocument()
  await expect.element(button('照片 2')).toHaveAttribute('aria-pressed', 'false')
  await button('照片 2').click()
  // Being the second pick proves that the first photo has stayed.
  await expect.element(button('移除素材 2')).toBeVisible()
})

test('an import waits also for what is tapped after it, and leaves out what the phone refuses', async () => {
  const addClips = vi.fn<AddClips>(async () => {})
  const added = openClipPicker(addClips)
  await chooseAlbum()
  let provide = () => {}
  const first = new Promise<string>((resolve) => {
    provide = () => resolve(`${folder}/d.png`)
  })
  vi.mocked(getFullSizeFile)
    .mockReturnValueOnce(first)
    .mockRejectedValueOnce(new Error('no connection'))
  await button('照片 1').click()
  // Confirms while the first file is outstanding; the tap that follows still belongs to this
  // import.
  await button('完成').click()
  await button('照片 2').click()
  provide()
  await added
  // The brackets stand for the calls, the arguments and the clips: one call with a single clip,
  // because the refused one is left out.
  expect(addClips.mock.calls).toEqual([[[expect.anything()]]])
})

test('a pick that is taken back while the phone provides it holds up no other, nor the import', async () => {
  const addClips = vi.fn<AddClips>(async () => {})
  const added = openClipPicker(addClips)
  await chooseAlbum()
  // This file never arrives, so a picker that kept waiting for it would hold up the import
  // forever.
  vi.mocked(getFullSizeFile).mockReturnValueOnce(new Promise(() => {}))
  await button('照片 1').click()
  // Would open it once its file is there.
  await button('已选素材 1').click()
  await button('移除素材 1').click()
  await expect.element(button('照片 1')).toHaveAttribute('aria-pressed', 'false')
  // The replacement was good for one call, so this time the phone provides the file.
  await button('照片 1').click()
  await button('完成').click()
  await added
  expect(addClips.mock.calls).toEqual([[[expect.anything()]]])
})

test('an import ends where the phone refuses the only pick', async () => {
  const addClips = vi.fn<AddClips>(async () => {})
  const added = openClipPicker(addClips)
  await chooseAlbum()
  let refuse = () => {}
  const refused = new Promise<string>((_, reject) => {
    refuse = () => reject(new Error('no connection'))
  })
  vi.mocked(getFullSizeFile).mockReturnValueOnce(refused)
  await button('照片 1').click()
  await button('完成').click()
  // Refuses only after the import has been started, which is then left without any pick.
  refuse()
  await tip('素材读取失败，请重试')
  await expect.element(button('照片 1')).toHaveAttribute('aria-pressed', 'false')
  await button('照片 1').click()
  await button('完成').click()
  await added
  // A single call: the import without picks has not called `addClips` with an empty list.
  expect(addClips.mock.calls).toEqual([[[expect.anything()]]])
})

test('a finger on its way to a second photo does not hit the button that rises there', async () => {
  unawaited(openEditorPicker(), 'picking')
  await chooseAlbum()
  // In seconds, to date the press of the finger half a second after the pick.
  const picked = Date.now() / 1000
  await button('照片 1').click()
  const finish = button('完成')
  await expect.element(button('移除素材 1')).toBeVisible()
  // Counts the clicks and stops them at the button. React listens at the root, so no import
  // starts.
  const presses = vi.fn((event: Event) => event.stopPropagation())
  finish.element().addEventListener('click', presses)
  const { x, y } = finish.element().getBoundingClientRect()
  await finger.down(x + 20, y + 10, 1, picked + 0.5)
  await finger.up()
  await finish.click()
  // Only the later, deliberate click counts; the press that followed the pick so closely has none.
  expect(presses).toHaveBeenCalledOnce()
})

test('picks for the editor can be removed, and stay when the album changes', async () => {
  unawaited(openEditorPicker(), 'picking')
  await chooseAlbum()
  // Nothing is picked yet: the button to finish waits below the page, also for the Tab key.
  const finish = page.getByText('完成', { exact: true }).element().closest('button')
  finish?.focus()
  // A focus that is refused shows that the Tab key cannot reach the button either.
  expect(finish).not.toHaveFocus()
  await button('视频 00:01 4').click()
  await button('照片 1').click()
  await expect.element(button('视频 00:01 4')).toHaveTextContent('01')
  // A tap on a pick that is still new would be ignored.
  await expect.element(button('移除素材 2')).toBeVisible()
  await button('视频 00:01 4').click()
  // The photo was second; numbers follow the order of the picks, so it moves up to 01.
  await expect.element(button('照片 1')).toHaveTextContent('01')

  // The second tap comes before the page has opened.
  for (const _ of ['tap', 'tap']) {
    const element = button('预览').last().element() as HTMLElement
    element.click()
  }
  // Only one preview may have opened. Choosing the clip there adds it after the photo, as 02.
  await button('选择').click()
  await expect.element(button('视频 00:01 4')).toHaveTextContent('02')

  await button(/^picker/)
    .first()
    .click()
  // Going back closes just the list of albums; the picker stays, as the next click shows.
  expect(await appNavigator.maybePop()).toBe(true)
  await button(/^picker/)
    .first()
    .click()
  await button('最近项目').click()
  await expect.element(button('移除素材 1')).toBeVisible()
  expect(appNavigator.top?.name).toBe('plumo://dock/common/photoPick')
})

test('a thumbnail is made once, and again when its photo has been edited', async () => {
  const path = `${folder}/b.png`
  const { signal } = new AbortController()
  const load = (modified: number) => albumPicture('picker/b.png', 7, 7, modified).load(signal)
  // The first load makes the thumbnail and returns it as a blob; the next one returns the address
  // of the stored file.
  expect(await load(1)).toMatch(/^blob:/)
  const place = (await load(1)).slice(files.url('').length)
  expect(await load(2)).toMatch(/^blob:/)
  // The thumbnail for the newer time has replaced the older file.
  expect(await files.exists(place)).toBe(false)

  // Earlier versions of the app stored files without the time, some of them empty.
  const stored = place.slice(0, place.lastIndexOf('/'))
  await files.remove(stored)
  // Puts an empty file where the folder for the times belongs, which the next load has to cope
  // with.
  await files.write(stored, new Uint8Array())
  expect(await load(2)).toMatch(/^blob:/)

  await files.remove(path)
  // The photo is gone, yet the thumbnail stored for time 2 is still delivered.
  expect(await load(2)).toBe(files.url(`${stored}/2`))
  // Nothing is stored for this size and the photo is gone, so it has to fail.
  await expect(albumPicture('picker/b.png', 8, 8).load(signal)).rejects.toThrow()
})
