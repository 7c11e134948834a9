/*
 * Runs `transCodeWithDialogs` in a browser on painted media, and checks the colours of the new
 * files, the dialogs and the folder of made files. The source photo and clip are saved once and
 * shared by the tests, which press the dialogs' buttons while the call is pending and then await
 * its result. Files made by earlier tests stay in the folder, and the last test needs some to be
 * there.
 */
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { beforeAll, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { disMissToast } from '#app/components/standard/standard_toast_widget.tsx'
import { transCodeChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { transCodeFolder } from '#app/pages/media/transcode/made_files.ts'
import { transCodeWithDialogs } from '#app/pages/media/transcode/trans_code_widget.ts'
import {
  drawVideo,
  look,
  saveFilm,
  savePhoto,
  withoutCodec,
  withoutPictures,
} from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import { TransCodeType } from '#proto/gen/transcode_pb.js'
import { OverlayLayer } from '#toolkit/overlays.tsx'

startEngine()
const folder = '/temporary/transcode dialogs'
const photo = `${folder}/photo.png`
const clip = `${folder}/clip.mov`
const type = TransCodeType.TEMPLATE

/** Paints the left half red and the right half blue. */
function paint(context: OffscreenCanvasRenderingContext2D) {
  context.fillStyle = 'red'
  context.fillRect(0, 0, 160, 160)
  context.fillStyle = 'blue'
  context.fillRect(160, 0, 160, 160)
}

/**
 * Takes a square out of a picture twice as wide as high: `positionX` 100 yields the red left half,
 * 0 the blue right one.
 */
const crop = {
  path: photo,
  type: 0,
  reqWidth: 80,
  reqHeight: 80,
  reqDuration: 1,
  timeStamp: 0,
  positionX: 100,
  positionY: 50,
  scaleX: 50,
  scaleY: 50,
  requireFace: false,
  requireClipBody: false,
  mvFeature: undefined,
}
const progress = page.getByRole('dialog', { name: '正在处理素材' })
/**
 * The match must be exact, as the title 素材转码失败 is also a part of 部分素材转码失败.
 */
const error = (name: string) => page.getByRole('alertdialog', { name, exact: true })

beforeAll(async () => {
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.cssText = 'position: fixed; inset: 0'
  // `flushSync` has the layer for the dialogs in the page before the first test opens one.
  flushSync(() => createRoot(frame).render(<OverlayLayer>{null}</OverlayLayer>))
  await savePhoto(photo, 320, 160, paint)
  await saveFilm(clip, { width: 320, height: 160, seconds: 0.5, paint })
})

test('one photo with two crops becomes two files, and a clip a film', async () => {
  // The first two crops differ in `positionX` alone, which is part of the hash in the file name,
  // so neither overwrites the other.
  const crops = [crop, { ...crop, positionX: 0 }, { ...crop, path: clip, type: 1 }]
  const result = await transCodeWithDialogs(crops, { type })
  if (result.state !== 'success') throw new Error(result.state)
  const paths = result.transCodeInfoList.map(({ path }) => path)
  expect(await Promise.all(paths.map((path) => look(path, 0, [0.5, 0.5])))).toEqual([
    'red',
    'blue',
    'red',
  ])
  expect(result.transCodeInfoList[2]).toMatchObject({ type: 1, reqWidth: 80, scaleX: 100 })
  // With no items the work is over before it begins: 0 made and 0 failed equal 0 items, so no job
  // is started.
  expect(await transCodeWithDialogs([], { type })).toMatchObject({ state: 'success' })
})

test('all failures are told at once with their reasons, and the other files are used', async () => {
  const broken = `${folder}/broken.mp4`
  const foreign = `${folder}/foreign.mp4`
  const film = await files.read(clip)
  await files.write(broken, film.slice(0, film.length * 0.6))
  await files.write(foreign, withoutPictures(film))
  const paths = [photo, `${folder}/gone.png`, broken, clip, foreign, `${folder}/gone.mp4`]
  // Items 0 and 3 are good. Items 1 and 5 fail before the job, when their files are looked up, the
  // cut film 2 and the film 4 without readable pictures during it.
  const crops = paths.map((path) => ({ ...crop, path, type: Number(!path.endsWith('.png')) }))
  const errors: unknown[] = []
  // Each call adds a copy, so the comparison below also shows that there was just one call, with
  // all four failures in it.
  const onError = (failures: ReadonlyMap<number, MediaFailure>) => errors.push(new Map(failures))
  const result = transCodeWithDialogs(crops, { type, onError, takesRest: true })
  const told = error('部分素材转码失败')
  await expect.element(told.getByText('2个素材已不存在')).toBeVisible()
  await expect.element(told.getByText('1个素材已损坏')).toBeVisible()
  await expect.element(told.getByText('1个素材无法解码')).toBeVisible()
  expect(told.getByRole('button', { name: '重试' }).query()).toBeNull()
  const { GONE, DAMAGED, UNSUPPORTED } = MediaFailure
  const failures = { 1: GONE, 2: DAMAGED, 4: UNSUPPORTED, 5: GONE }
  // `Object.entries` turns the indices into strings, so they are made numbers again. The order in
  // the map does not matter to the comparison.
  expect(errors).toEqual([new Map(Object.entries(failures).map(([at, it]) => [Number(at), it]))])
  await told.getByRole('button', { name: '继续导入' }).click()
  expect(await result).toMatchObject({ transCodeInfoList: [{ type: 0 }, { type: 1 }] })
})

test('the failure of a single photo is told, unless the caller does that itself', async () => {
  const gone = { ...crop, path: `${folder}/gone.png` }
  // With `closeOnError` no dialog waits for an answer, so the call can be awaited directly; the
  // one below must stay pending until the button is clicked.
  expect(await transCodeWithDialogs([gone], { type, closeOnError: true })).toEqual({
    state: 'error',
  })
  const refused = transCodeWithDialogs([gone], { type })
  await expect.element(error('素材转码失败').getByText('素材已不存在，请更换素材')).toBeVisible()
  await error('素材转码失败').getByRole('button').click()
  expect(await refused).toEqual({ state: 'cancel' })
})

test('a full phone is told as the reason, and a retry works once there is room', async () => {
  const full = new PlatformException('ENOSPC')
  // Only the first start is refused; the retry reaches the real channel. The refusal marks both
  // items as failed, so nothing is made and there is no rest to go on with, despite `takesRest`.
  vi.spyOn(transCodeChannelApi, 'startTransCode').mockRejectedValueOnce(full)
  const crops = [crop, { ...crop, positionX: 3 }]
  const result = transCodeWithDialogs(crops, { type, takesRest: true })
  const told = error('素材转码失败')
  await expect.element(told.getByText('手机剩余空间不足100M，请清理后重试')).toBeVisible()
  await told.getByRole('button', { name: '重试' }).click()
  expect(await result).toMatchObject({ transCodeInfoList: [{ type: 0 }, { type: 0 }] })
})

test('a film with unreadable sound is used without it, and the user is told once', async () => {
  const film = { width: 320, height: 160, seconds: 0.5, paint, isLoud: () => true }
  const path = `${folder}/foreign sound.mp4`
  await files.write(path, withoutCodec(await drawVideo(film), 'Opus'))
  const told = page.getByRole('status').getByText('部分素材的声音无法读取，已静音')
  const foreign = { ...crop, path, type: 1, reqDuration: 0.5 }
  expect(await transCodeWithDialogs([foreign, crop], { type })).toMatchObject({ state: 'success' })
  await expect.element(told).toBeVisible()
  // The toast has to be gone before the second import, or its absence at the end would prove
  // nothing.
  disMissToast()
  await expect.element(told).not.toBeInTheDocument()
  // Another `positionX` makes a new file that loses its sound again, but the user has been told by
  // the path of the original, which is the same.
  await transCodeWithDialogs([{ ...foreign, positionX: 0 }], { type })
  expect(told.query()).toBeNull()
})

test('a cancelled job deletes what it has made, and leaves the next one alone', async () => {
  const before = await files.list(transCodeFolder())
  expect(before).not.toEqual([])
  // An hour of film keeps the third item busy, so the progress rests at 2 of 3, or 67%, until the
  // job is cancelled.
  const endless = { ...crop, path: clip, type: 1, reqDuration: 3600 }
  const cancelled = transCodeWithDialogs([crop, { ...crop, positionX: 7 }, endless], { type })
  await expect.element(progress.getByText('已经加载 67%')).toBeVisible()
  expect((await files.list(transCodeFolder())).length).toBeGreaterThan(before.length)
  await progress.getByRole('button', { name: '取消' }).click()
  expect(await cancelled).toEqual({ state: 'cancel' })
  // Cancelling answers at once, while the files are deleted only after the phone has answered the
  // stop, hence the polling. The file of `crop`, known from earlier tests, must survive.
  await expect.poll(() => files.list(transCodeFolder())).toEqual(before)
  const next = await transCodeWithDialogs([crop], { type })
  expect(next).toMatchObject({ transCodeInfoList: [{ type: 0, reqDuration: 1 }] })
})
