/*
 * Runs the crop page in a real browser, from painted media files to the value with which the page
 * closes. The setup saves a photo and clips in one folder and mounts a single navigator; a test
 * then pushes a page, works it with a finger and buttons, and awaits the close. Colours tell the
 * side and the second of the picture, so looking at a made file shows which part was taken. The
 * navigator, the files and the picker's next result are shared by the tests, so each one closes
 * the pages it opens.
 */
import { create, type MessageInitShape } from '@bufbuild/protobuf'
import { createRoot } from 'react-dom/client'
import { beforeAll, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import type { CropInfo, CropInfoData } from '#app/pages/media/crop/crop_info.ts'
import CropWidget from '#app/pages/media/crop/crop_widget.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { changeFilm, damaged } from '#host/engine/media/testing/changed_film.ts'
import { drawVideo, look, saveFilm, savePhoto } from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'
import { MvAssetModelSchema } from '#proto/gen/template_pb.js'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { finger } from '#toolkit/testing/hand.ts'
import { unawaited } from '#toolkit/unawaited.ts'

startEngine()
const folder = '/temporary/crop page'
const photo = `${folder}/photo.png`
const clip = `${folder}/clip.mp4`
/** Its pictures after the first second cannot be decoded. */
const torn = `${folder}/torn.mp4`
/**
 * The slot is square and the painted media are twice as wide as high. The frame therefore covers
 * half the width, and at position 50 it straddles both colours until it is dragged.
 */
const crop: CropInfo = {
  path: photo,
  type: 0,
  reqWidth: 160,
  reqHeight: 160,
  reqDuration: 1,
  timeStamp: 0,
  positionX: 50,
  positionY: 50,
  scaleX: 0,
  scaleY: 0,
  requireFace: false,
  requireClipBody: false,
  mvFeature: undefined,
}
/**
 * With one slot the default index 0 finds an asset; without a slot the page offers no replacement.
 */
const slots: MessageInitShape<typeof MvAssetModelSchema> = { replaceableAssets: [{ refId: 'a' }] }
const mvAssetModel = create(MvAssetModelSchema, slots)

/** The result of the picker when the user replaces the photo or clip. */
let otherPick: CropInfo | undefined
/**
 * Reads `otherPick` only when its button is clicked, so a test can set the next result while the
 * crop page is already open.
 */
const picker = {
  transition: 'none' as const,
  view: () => (
    <button type="button" onClick={() => appNavigator.pop(otherPick)}>
      选择
    </button>
  ),
}

beforeAll(async () => {
  // The left half has a colour for each second, the right half is yellow.
  const paint = (context: OffscreenCanvasRenderingContext2D, time: number) => {
    // The whole second picks the colour: 0.5 gives red and 2.5 gives blue. From second 3 on it
    // would be black.
    context.fillStyle = ['red', 'lime', 'blue'][Math.floor(time)] ?? 'black'
    context.fillRect(0, 0, 160, 160)
    context.fillStyle = 'yellow'
    context.fillRect(160, 0, 160, 160)
  }
  await savePhoto(photo, 320, 160, paint)
  const film = { width: 320, height: 160, seconds: 3, paint }
  await saveFilm(clip, film)
  // The packet at exactly second 1 stays whole; only later ones are damaged.
  const picture: typeof damaged = (packet) => (packet.timestamp > 1 ? damaged(packet) : packet)
  const loud = await drawVideo({ ...film, isLoud: () => true })
  await files.write(torn, await changeFilm(loud, { picture }))
  // The file exists but holds plain text, so it fails while being read as a clip, unlike a path
  // with no file.
  await files.writeText(`${folder}/broken.mp4`, 'no film')

  appNavigator.init({ pages: new Map([['plumo://dock/photoPick', picker]]), interceptors: [] })
  // The promise of a push settles when the page closes. The first page stays open, so awaiting it
  // would block the setup.
  unawaited(appNavigator.push({ name: '/', view: '首页' }), 'the first page')
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.cssText = 'position: fixed; inset: 0'
  createRoot(frame).render(
    <OverlayLayer>
      <NavigatorView navigator={appNavigator} />
    </OverlayLayer>,
  )
})

/**
 * Resolves with the value that the page closes with. `Result` is the caller's claim and is not
 * checked. Its comma keeps the compiler from reading the type parameter as a tag.
 */
const open = <Result,>(view: React.ReactNode) =>
  appNavigator.push<Result>({ name: 'crop', view, transition: 'none' })
const button = (name: string) => page.getByRole('button', { name, exact: true })

/** Drags from the middle of the element. */
async function drag(element: Element, dx: number, beforeLeaving = () => {}) {
  // A dialog that is fading out still takes all touches.
  await expect.element(button('关闭')).not.toBeInTheDocument()
  // Distances such as 1000 or 2000 go far past what the frame or strip can follow, so the result
  // rests at the limit whatever the size of the window.
  const { x, y, width, height } = element.getBoundingClientRect()
  const [startX, startY] = [x + width / 2, y + height / 2]
  await finger.down(startX, startY)
  for (let step = 1; step <= 10; step++) await finger.move(startX + (dx * step) / 10, startY)
  // Runs after the last move, while the finger still touches the page.
  beforeLeaving()
  await finger.up()
}

/** The colours at the left and the right side of the visible part. */
const coloursOf = (data: CropInfoData | undefined, seconds = 0) =>
  look(data?.cropInfoTransCode.path ?? '', seconds, [0.1, 0.5], [0.9, 0.5])

test('a slot gets the part of a photo that was left in the frame', async () => {
  const closed = open<CropInfoData>(<CropWidget cropInfo={crop} needTransCode />)
  const shown = page.getByAltText('要裁剪的照片')
  await expect.element(shown).toBeVisible()
  // Done is clicked while the finger is down. The crop has no result then, so the page has to stay
  // open.
  await drag(shown.element(), 1000, () => (button('完成').element() as HTMLElement).click())
  expect(appNavigator.top?.name).toBe('crop')
  // The photo slides back into the frame after the release, and until that ends Done would again
  // do nothing.
  await expect.poll(() => shown.element().getAnimations()).toHaveLength(0)
  await button('完成').click()
  const result = await closed
  // Positions count in hundredths of the frame's width. The centred frame begins at 80 of 320
  // pixels and is 160 wide, so the left edge is half a frame away: 50 + 50 = 100.
  expect(result?.cropInfoOrigin).toMatchObject({ positionX: 100, positionY: 50 })
  expect(await coloursOf(result)).toBe('red red')
})

const picture = page.getByRole('region', { name: '画面' })
const strip = page.getByRole('region', { name: '片段' })
const ofClip = { ...crop, path: clip, type: 1 }

test('a slot gets the part and the time of a clip that are in the frames', async () => {
  const closed = open<CropInfoData>(<CropWidget cropInfo={ofClip} needTransCode />)
  await expect.element(strip).toBeVisible()
  await drag(picture.element(), -1000)
  await drag(strip.element(), -2000)
  // The crop of a clip has no result either while its frame is animated. The frame lies inside the
  // region, hence `subtree`.
  await expect.poll(() => picture.element().getAnimations({ subtree: true })).toHaveLength(0)
  await button('完成').click()
  const result = await closed
  // The clip lasts 3 seconds and the slot 1, so the latest possible start is 2.
  expect(result?.cropInfoOrigin.timeStamp).toBe(2)
  // Half a second into the made file is 2.5 in the clip, which is blue; yellow would mean that the
  // frame had stayed on the right.
  expect(await coloursOf(result, 0.5)).toBe('blue blue')
})

test('cancelling leaves everything as it was, also while the file is made', async () => {
  // An hour for the slot keeps the making of the file busy long enough to be cancelled.
  const endless = { ...ofClip, reqDuration: 3600 }
  const closed = open(<CropWidget cropInfo={endless} needTransCode />)
  await expect.element(strip).toBeVisible()
  await button('完成').click()
  await page.getByRole('dialog').getByRole('button').click()
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
  // The page has outlived the cancelled making and has a picture again.
  await expect.poll(() => picture.element().querySelector('canvas')).not.toBe(null)
  await button('取消').click()
  expect(await closed).toBe(undefined)
})

test('a slot also gets a part of a clip that is damaged there', async () => {
  const players: string[] = []
  // Counts only the starts of players, so a second entry means that the page has replaced its
  // first player.
  const report = (event: string) => event === 'video_crop_init' && players.push(event)
  const closed = open<CropInfo>(
    <CropWidget cropInfo={{ ...ofClip, path: torn }} cropReportCallBack={report} />,
  )
  await expect.element(strip).toBeVisible()
  await drag(strip.element(), -2000)
  // The first player ends in the damaged stretch.
  await expect.poll(() => players.length).toBeGreaterThan(1)
  await button('完成').click()
  // Without `needTransCode` the page closes with the bare crop. One digit of closeness allows a
  // difference below 0.05 seconds.
  expect(await closed).toMatchObject({ path: torn, timeStamp: expect.closeTo(2, 1) })
})

test('a clip that cannot be played closes its own page only', async () => {
  const below = open(<p>选择素材</p>)
  // Nobody presses a button here: the await ends only because the page closes itself.
  await open(<CropWidget cropInfo={{ ...ofClip, path: `${folder}/broken.mp4` }} />)
  await expect.element(page.getByText('选择素材')).toBeVisible()
  await expect.element(page.getByText('视频无法播放，请选择其他素材')).toBeVisible()
  // Popping settles `below`, which proves that the page underneath was still open and on top.
  appNavigator.pop()
  await below
})

test('the slot of a photo or clip that has gone can be filled with another', async () => {
  otherPick = crop
  // Both kinds are replaced by the same photo, so the clip's page also has to accept a photo.
  for (const gone of [
    { ...crop, path: `${folder}/gone.png` },
    { ...ofClip, path: `${folder}/gone.mp4` },
  ]) {
    const closed = open<CropInfoData>(<CropWidget cropInfo={gone} mvAssetModel={mvAssetModel} />)
    await expect.element(page.getByText(/照片无法显示|视频无法播放/)).toBeVisible()
    await button('替换素材').click()
    await button('选择').click()
    expect(await closed).toMatchObject({ cropInfoOrigin: crop, replaced: true })
  }
})

test('a replacement clip is cropped on the same page, a photo on another one', async () => {
  const closed = open<CropInfoData>(
    <CropWidget cropInfo={ofClip} mvAssetModel={mvAssetModel} selectIndex={0} />,
  )
  // The new length tells the clips apart: once 2.5s is shown, the page has taken the replacement
  // without closing.
  otherPick = { ...ofClip, reqDuration: 2.5 }
  await button('替换素材').click()
  await button('选择').click()
  await expect.element(page.getByText('2.5s')).toBeVisible()
  otherPick = crop
  await button('替换素材').click()
  await button('选择').click()
  // No file was made for the picked photo, so both entries are the picked crop itself.
  expect(await closed).toEqual({
    cropInfoOrigin: crop,
    cropInfoTransCode: crop,
    replaced: true,
  })
})
