/*
 * Runs MicroMovieUpload against a sample server that starts once for all the tests here, with a
 * device set up from its settings and a logged-in account. The tests share the server, the account
 * and two photo files, so what one of them changes must not outlast it. Server switches are
 * therefore set for one request, and spies on the shared HttpManager are taken off when their test
 * ends.
 */
import { create } from '@bufbuild/protobuf'
import { beforeAll, expect, onTestFinished, test, vi } from 'vitest'
import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { awaitedFilms } from '#app/cache/awaited_films.ts'
import { MicroMovieUpload } from '#app/pages/creation/bloc/micro_movie_upload.ts'
import { LoginBloc } from '#app/pages/mine/login/login_bloc.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { replyOf } from '#app/service/network/testing/reply.ts'
import { initNetWork } from '#app/start_network.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { files } from '#platform/files.ts'
import { MediaSchema } from '#proto/gen/media_pb.js'
import { startServer } from '#sample_server/testing/start_server.ts'

const { deviceSettings, setSwitch } = await startServer()
startDevice(deviceSettings)

/**
 * Type 0 marks a photo. The files behind these paths are written in `beforeAll`.
 */
const media = ['/temporary/one.jpg', '/temporary/two.jpg'].map((path) =>
  create(MediaSchema, { path, type: 0 }),
)

// An upload sends requests as soon as it is constructed, so the session must be authenticated and
// both files must exist before the first test.
beforeAll(async () => {
  await SpUtil.open()
  initNetWork()
  const account = { account: '13800000001', password: 'plumo-1', isAuthCode: false }
  await new LoginBloc().loginButtonPressed(account)
  const { session } = AuthenticationBloc.instance
  await vi.waitFor(() => expect(session.value.state).toBe('authenticated'), 60_000)
  for (const { path } of media) await files.write(path, new Uint8Array(50_000))
})

/**
 * Resolves with the first polled state other than `uploading`, whether the upload is prepared,
 * failed or cancelled.
 */
const stateOf = async (upload: MicroMovieUpload) => {
  await expect.poll(() => upload.state.value.kind).not.toBe('uploading')
  return upload.state.value
}

test('films are ordered from the uploaded files only', async () => {
  const cancelled = new MicroMovieUpload(media)
  // Its first requests are still under way here, and their answers must leave the state alone.
  cancelled.cancel()
  const upload = new MicroMovieUpload(media)
  // The upload has only just begun, so this gives null and no order is sent.
  expect(await upload.produce(2, true)).toBeNull()
  expect(await stateOf(upload)).toMatchObject({ kind: 'prepared', resourceIds: { length: 2 } })
  expect(await upload.produce(2, true)).toEqual({ data: undefined })
  expect(cancelled.state.value).toEqual({ kind: 'cancelled' })
})

test('ordered films are looked for even if the reply is lost, but not if the order is refused', async () => {
  const upload = new MicroMovieUpload(media)
  await stateOf(upload)
  const path = '/rest/vistaStudio/microfilm/app/produce'
  const awaitedIds = () => awaitedFilms(AccountManager.instance.userId, 2).map(({ id }) => id)
  // The reply gets lost, so the films may be in the making and the entry without an id must stay.
  await setSwitch({ path, times: 1, loseReply: true })
  expect(await upload.produce(1, true)).toMatchObject({ failure: { isReplyLost: true } })
  expect(awaitedIds()).toEqual([null])
  // A refusal settles the matter: nothing is left to wait for.
  await setSwitch({ path, times: 1, refuse: true })
  expect(await upload.produce(1, true)).toHaveProperty('failure')
  expect(awaitedIds()).toEqual([])
})

test.each([
  ['the server grants no places', '/rest/vistaStudio/common/app/batchGetIssueToken'],
  ['the server does not take the files over', '/rest/vistaStudio/common/batchPostUploadProcess'],
])('the user gets the reason of the server when %s', async (_, path) => {
  await setSwitch({ path, times: 1, refuse: true })
  const reason = '服务繁忙，请稍后再试'
  expect(await stateOf(new MicroMovieUpload(media))).toEqual({ kind: 'failed', reason })
})

test('complete data count, whatever result code the server gives them', async () => {
  const { instance } = HttpManager
  // Bound before the spy takes the method's place; otherwise the mock would call itself without
  // end.
  const send = instance.request.bind(instance)
  const request = vi.spyOn(instance, 'request').mockImplementation(async (wish, callbacks) => {
    const { map } = await send(wish, callbacks)
    return replyOf({ ...map, result: 20 })
  })
  onTestFinished(() => request.mockRestore())
  expect(await stateOf(new MicroMovieUpload(media))).toMatchObject({ kind: 'prepared' })
})

// The first answer is too short for two photos. The second has the right length but a null in it,
// so counting entries alone would let it pass.
test.each([
  ['loses a file', ['one']],
  ['names a file with nothing', [null, 'two']],
])('the upload fails when the server %s', async (_, resourceIds) => {
  const { instance } = HttpManager
  const send = instance.request.bind(instance)
  // Just the registration gets a made-up answer; other requests still reach the sample server.
  const request = vi.spyOn(instance, 'request').mockImplementation((wish, callbacks) => {
    const isRegistration = wish.path.endsWith('/batchPostUploadProcess')
    return isRegistration
      ? Promise.resolve(replyOf({ result: 1, data: { resourceIds } }))
      : send(wish, callbacks)
  })
  onTestFinished(() => request.mockRestore())
  const reason = '服务异常，请稍后重试'
  expect(await stateOf(new MicroMovieUpload(media))).toEqual({ kind: 'failed', reason })
})

// Two of the three files exist, but films must not be prepared from those alone.
test('a missing file fails the whole upload', async () => {
  const lost = create(MediaSchema, { path: '/temporary/lost.jpg', type: 0 })
  const reason = '素材已不存在，请更换素材'
  expect(await stateOf(new MicroMovieUpload([...media, lost]))).toEqual({ kind: 'failed', reason })
})
