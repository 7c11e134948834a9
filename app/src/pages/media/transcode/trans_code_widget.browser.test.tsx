import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { beforeAll, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { disMissToast } from '#app/components/standard/standard_toast_widget.tsx'
import { transCodeFolder } from '#app/pages/media/transcode/made_files.ts'
import { transCodeWithDialogs } from '#app/pages/media/transcode/trans_code_widget.ts'
import {
  drawVideo,
  look,
  saveFilm,
  savePhoto,
  withoutCodec,
} from '#host/engine/media/testing/painted_media.ts'
import { startEngine } from '#host/testing/start_engine.ts'
import { files } from '#platform/files.ts'
import { TransCodeType } from '#proto/gen/transcode_pb.js'
import { OverlayLayer } from '#toolkit/overlays.tsx'

startEngine()
const folder = '/temporary/transcode dialogs'
const photo = `${folder}/photo.png`
const clip = `${folder}/clip.mov`
const type = TransCodeType.TEMPLATE

/** The left half of the photo and the film is red, the right half blue. */
function paint(context: OffscreenCanvasRenderingContext2D) {
  context.fillStyle = 'red'
  context.fillRect(0, 0, 160, 160)
  context.fillStyle = 'blue'
  context.fillRect(160, 0, 160, 160)
}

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
const error = (name: string) => page.getByRole('alertdialog', { name })

beforeAll(async () => {
  const frame = document.body.appendChild(document.createElement('div'))
  frame.style.cssText = 'position: fixed; inset: 0'
  flushSync(() => createRoot(frame).render(<OverlayLayer>{null}</OverlayLayer>))
  await savePhoto(photo, 320, 160, paint)
  await saveFilm(clip, { width: 320, height: 160, seconds: 0.5, paint })
})

test('one photo with two crops becomes two files, and a clip a film', async () => {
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
  expect(await transCodeWithDialogs([], { type })).toMatchObject({ state: 'success' })
})

test('a missing file is told, and a second try gives the files of that try alone', async () => {
  const late = `${folder}/late.png`
  const errors: number[] = []
  const crops = [crop, { ...crop, path: late }]
  const result = transCodeWithDialogs(crops, { type, onError: (index) => errors.push(index) })
  const retry = error('部分素材转码失败').getByRole('button', { name: '重试' })
  await expect.element(retry).toBeVisible()
  expect(errors).toEqual([1])
  await files.copy(photo, late)
  await retry.click()
  expect(await result).toMatchObject({ transCodeInfoList: [{ type: 0 }, { type: 0 }] })

  const gone = { ...crop, path: `${folder}/gone.png` }
  expect(await transCodeWithDialogs([gone], { type, closeOnError: true })).toEqual({
    state: 'error',
  })
  const refused = transCodeWithDialogs([gone], { type })
  await error('此素材码失败，有可能是某些原因导致').getByRole('button').click()
  expect(await refused).toEqual({ state: 'cancel' })
})

test('a film whose sound cannot be read is taken without it, and the user hears so once', async () => {
  const film = { width: 320, height: 160, seconds: 0.5, paint, isLoud: () => true }
  const path = `${folder}/foreign sound.mp4`
  await files.write(path, withoutCodec(await drawVideo(film), 'Opus'))
  const told = page.getByRole('status').getByText('部分素材的声音无法读取，已静音')
  const foreign = { ...crop, path, type: 1, reqDuration: 0.5 }
  expect(await transCodeWithDialogs([foreign, crop], { type })).toMatchObject({ state: 'success' })
  await expect.element(told).toBeVisible()
  disMissToast()
  await expect.element(told).not.toBeInTheDocument()
  await transCodeWithDialogs([{ ...foreign, positionX: 0 }], { type })
  expect(told.query()).toBeNull()
})

test('a cancelled job deletes what it has made, and leaves the next one alone', async () => {
  const before = await files.list(transCodeFolder())
  expect(before).not.toEqual([])
  const endless = { ...crop, path: clip, type: 1, reqDuration: 3600 }
  const cancelled = transCodeWithDialogs([crop, { ...crop, positionX: 7 }, endless], { type })
  await expect.element(progress.getByText('已经加载 67%')).toBeVisible()
  expect((await files.list(transCodeFolder())).length).toBeGreaterThan(before.length)
  await progress.getByRole('button', { name: '取消' }).click()
  expect(await cancelled).toEqual({ state: 'cancel' })
  await expect.poll(() => files.list(transCodeFolder())).toEqual(before)
  const next = await transCodeWithDialogs([crop], { type })
  expect(next).toMatchObject({ transCodeInfoList: [{ type: 0, reqDuration: 1 }] })
})
