/*
 * Drives uploading, registering, rendering and listing of films through a real server in the same
 * process. Before each test a server starts on a free port and user 1 logs in; the helpers then
 * ask for upload addresses, send bytes to them and hand the resulting tokens back. What takes time
 * is tested by faking `Date` alone, which the server shares, while timers and network traffic go
 * on as usual. The last test starts a second server on a folder that it has filled beforehand.
 */
import { mkdir, mkdtemp, readdir, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { fileURLToPath } from 'node:url'
import {
  ALL_FORMATS,
  BufferTarget,
  Conversion,
  FilePathSource,
  Input,
  Mp4OutputFormat,
  Output,
} from 'mediabunny'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { type SampleServer, startSampleServer } from '#sample_server/app.ts'
import { Phone } from '#sample_server/testing/phone.ts'

const signKey = 'a key for tests'
let server: SampleServer
let phone: Phone

beforeEach(async () => {
  server = await startSampleServer({ port: 0, signKey })
  phone = new Phone(server.origin, signKey)
  await phone.logIn(1)
})
// This also runs after a failed test, so a faked clock can't leak into the next one.
afterEach(async () => {
  vi.useRealTimers()
  await server.close()
})

const upload = (address: string, body: BodyInit) => fetch(address, { method: 'PUT', body })
const listed = async (sourceType: number) =>
  (await phone.call('/rest/vistaStudio/my/product/list', { sourceType, status: [2] })).data.datas

/** A sample clip with a picture of its own in the file, as the phone exports it. */
async function withCover(data: Uint8Array): Promise<Uint8Array<ArrayBuffer>> {
  const clip = fileURLToPath(new URL('../assets/sample/clips/clip_01.mp4', import.meta.url))
  const input = new Input({ formats: ALL_FORMATS, source: new FilePathSource(clip) })
  const target = new BufferTarget()
  const output = new Output({ format: new Mp4OutputFormat(), target })
  const tags = { images: [{ data, mimeType: 'image/jpeg', kind: 'coverFront' as const }] }
  await (await Conversion.init({ input, output, tags })).execute()
  // `target.buffer` is null until the conversion has finished, so `execute` must be awaited first.
  // The empty buffer only satisfies the type.
  return new Uint8Array(target.buffer ?? new ArrayBuffer())
}

/**
 * Material takes three steps: a batch of tokens is granted, each token gets its own upload at the
 * first endpoint, and the tokens are then exchanged for resource ids in one call. The tokens are
 * sent in the order in which they were granted.
 */
async function uploadMaterials(count: number): Promise<string[]> {
  const granted = await phone.call('/rest/vistaStudio/common/app/batchGetIssueToken', {
    tokenNum: count,
  })
  for (const { endpoints, token } of granted.data.datas) {
    await upload(`${endpoints[0]}/${token}`, 'a photo')
  }
  const tokens = granted.data.datas.map(({ token }: { token: string }) => token)
  return (await phone.call('/rest/vistaStudio/common/batchPostUploadProcess', { tokens })).data
    .resourceIds
}

test('an exported film is uploaded, registered once and soon listed first', async () => {
  const prepare = async (): Promise<string> =>
    (await phone.call('/rest/vista/studio/media/upload/prepare', { ext: 'mp4' })).data
      .uploadSignature
  const register = (token: string) =>
    phone.call('/rest/vistaStudio/my/product/upload', { sourceType: 3, token, templateId: '' })

  const address = await prepare()
  // The last part of the address is not enough to register a film as long as nothing has been
  // uploaded there.
  expect((await register(address.split('/').at(-1) ?? '')).result).toBe(404)
  // The upload itself takes any bytes and answers with a token; that they are no film shows only
  // at registration.
  const wrong = await (await upload(address, 'not a film')).json()
  expect((await register(wrong.uploadToken)).error_msg).toBe('无法识别该视频')
  // The picture comes back byte for byte at the end of this test, which shows that the cover is
  // the one inside the film and not a newly made one.
  const cover = new Uint8Array([0xff, 0xd8, 0xff, 0xd9])
  const { uploadToken } = await (await upload(await prepare(), await withCover(cover))).json()
  const { data } = await register(uploadToken)
  expect(data).toEqual({ produceStatus: 1, sourceType: 3, videoId: expect.any(String) })
  expect((await register(uploadToken)).error_msg).toBe('该视频已提交')

  vi.useFakeTimers({ toFake: ['Date'] })
  // Registration answers with `produceStatus` 1, and the list is asked for status 2, so the film
  // has to change its state within this second.
  vi.setSystemTime(Date.now() + 1_000)
  const [newest, next] = await listed(3)
  expect(newest).toMatchObject({ productId: data.videoId, width: 720, height: 1280 })
  // A film that was registered twice would show up here a second time.
  expect(next.productId).not.toBe(data.videoId)
  expect((await fetch(newest.videoUrl)).headers.get('content-length')).toBe(`${newest.videoBytes}`)
  expect(await (await fetch(newest.coverUrl)).bytes()).toEqual(cover)

  // The token belongs to the user who asked for the address, so user 5 gets 404 for it.
  await phone.logIn(5)
  expect((await register(uploadToken)).result).toBe(404)
})

test('ordered films are named as unfinished until they are rendered', async () => {
  const poll = async (productIds: string[]) =>
    (await phone.call('/rest/vistaStudio/my/product/polling', { productIds })).data
  const { cookies } = phone
  // Without cookies the materials can still be uploaded, but the order that uses them is refused.
  // The cookies are put back afterwards, so no second login is needed.
  phone.cookies = {}
  const materialInfos = (await uploadMaterials(3)).map((resourceId, place) => ({
    resourceId,
    type: place === 0 ? 1 : 2,
  }))
  const order = { materialInfos, expectNum: 2, format: 2 }
  const produce = '/rest/vistaStudio/microfilm/app/produce'
  expect((await phone.call(produce, order)).error_msg).toBe('请先登录')
  phone.cookies = cookies
  // Films are rendered in a few seconds, which may pass between two calls on a busy machine.
  vi.useFakeTimers({ toFake: ['Date'] })
  expect((await phone.call(produce, order)).result).toBe(1)
  // In the same instant as the order, polling names no film yet; the ids appear only once the
  // clock has moved.
  expect((await poll([])).unfinishedProductIds).toEqual([])

  vi.setSystemTime(Date.now() + 1_000)
  const { unfinishedProductIds: ids, datas } = await poll([])
  expect([ids.length, datas]).toEqual([2, []])
  // `Date.now()` is already the faked time, so the steps add up: 1 second after the order both
  // films are unfinished, after 6 the first is done, and after 40 both are.
  vi.setSystemTime(Date.now() + 5_000)
  const half = await poll(ids)
  expect([half.unfinishedProductIds, half.datas[0].productId]).toEqual([[ids[1]], ids[0]])
  vi.setSystemTime(Date.now() + 34_000)
  expect((await poll(ids)).datas).toHaveLength(2)
  const [newest] = await listed(2)
  expect(newest.productId).toBe(ids[1])
  // The second film takes its cover from the material at place 1, the first one with type 2.
  expect(newest.coverUrl).toMatch(`/uploads/${materialInfos[1]?.resourceId}`)

  await phone.call('/rest/vistaStudio/my/product/delete', { productId: ids[1] })
  expect((await listed(2))[0].productId).toBe(ids[0])

  await phone.logIn(5)
  expect((await phone.call(produce, order)).error_msg).toBe('该账号暂无权限')
})

test('an upload that was running when the server ended leaves nothing behind', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'plumo-test-'))
  await mkdir(join(folder, 'uploads'))
  await writeFile(join(folder, 'uploads/film.mp4'), 'whole')
  await writeFile(join(folder, 'uploads/other.mp4.random.part'), 'half')
  const next = await startSampleServer({ port: 0, signKey, folder })
  // The folder is read as soon as the start has resolved, so the leftovers must be gone by then.
  // The whole film stays; only the `.part` file is removed.
  expect(await readdir(join(folder, 'uploads'))).toEqual(['film.mp4'])
  await next.close()
  await rm(folder, { recursive: true, maxRetries: 3 })
})
