/*
 * Uploads files from the phone's disk to a running sample server through the plugin, and checks
 * what its listener hears. The server first grants a token and endpoints for each file, which the
 * tests pass on with the path. Both tests that upload share one listener, so the second clears its
 * calls.
 */
import { setTimeout as wait } from 'node:timers/promises'
import { beforeAll, expect, test, vi } from 'vitest'
import { startDevice } from '#host/testing/start_device.ts'
import { PlumoPellam, type ServerInfo } from '#packages/plumo_pellam/index.ts'
import { files } from '#platform/files.ts'
import { MethodChannel } from '#platform/method_channel.ts'
import { uploadChannel } from '#platform/uploads.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

const { phone, setSwitch } = await startServer()
startDevice()
const listener = { onProgress: vi.fn(), onCompleteSuccess: vi.fn() }

beforeAll(async () => {
  await phone.logIn(1)
  await files.write('/external/album/big.mp4', new Uint8Array(3_000_000))
  await files.writeText('/external/album/small.jpg', 'a photo')
})

async function grant(tokenNum: number): Promise<Required<ServerInfo>[]> {
  const path = '/rest/vistaStudio/common/app/batchGetIssueToken'
  return (await phone.call(path, { tokenNum })).data.datas
}

test('files arrive at the server, each told of under its place in the list', async () => {
  const [first, second, third] = (await grant(3)) as [ServerInfo, ServerInfo, ServerInfo]
  // Nothing is expected to listen at the first address, so the upload succeeds only by going on to
  // the next endpoint.
  const endpoints = ['http://127.0.0.1:1/nobody', ...(second.endpoints ?? [])]
  await new PlumoPellam(listener).uploadByConfig([
    { path: '/external/album/big.mp4', ...first, type: 1 },
    { path: '/external/album/small.jpg', ...second, endpoints, type: 0 },
    { path: '/external/album/gone.jpg', ...third, type: 0 },
  ])
  // The missing file counts here too: despite its name, this callback also tells of failures.
  await expect.poll(() => listener.onCompleteSuccess).toHaveBeenCalledTimes(3)

  const success = { status: 'Success', errorCode: 0, message: '' }
  const failure = { status: 'Failed', errorCode: -1, message: expect.stringContaining('gone.jpg') }
  // The uploads may end in any order, so the calls are sorted by their key, the place in the list.
  expect(listener.onCompleteSuccess.mock.calls.toSorted(([one], [other]) => one - other)).toEqual([
    [0, success],
    [1, success],
    [2, failure],
  ])
  expect(listener.onProgress.mock.calls.filter(([key]) => key === 0).at(-1)).toEqual([0, 1])
  // The third token is left out because its file never existed, hence two resource ids.
  const tokens = [first.token, second.token]
  const registered = await phone.call('/rest/vistaStudio/common/batchPostUploadProcess', { tokens })
  expect(registered.data.resourceIds).toHaveLength(2)
})

test('after a cancel nothing more is told', async () => {
  const [place] = (await grant(1)) as [ServerInfo]
  // The slow answer keeps the upload under way when the cancel comes.
  await setSwitch({ path: `/uploads/${place.token}`, delay: 100 })
  const uploads = new PlumoPellam(listener)
  await uploads.uploadByConfig([{ path: '/external/album/small.jpg', ...place, type: 0 }])
  await uploads.cancel()
  // Drops the calls of the first test and those made before the cancel was done.
  vi.clearAllMocks()
  // Longer than the server's delay, so that a late report would show up.
  await wait(200)
  expect(listener.onProgress).not.toHaveBeenCalled()
  expect(listener.onCompleteSuccess).not.toHaveBeenCalled()
})

test.each([
  null,
  'x',
  [['/external/album/small.jpg', 'token', null, 0]],
  [['/external/album/small.jpg', 'token', [], 0]],
  [[7, 'token', ['http://127.0.0.1:1'], 0]],
])('a list that makes no sense is refused: %j', async (config) => {
  // Calls the channel directly to send values that the plugin's typed method would not accept.
  const channel = new MethodChannel(uploadChannel)
  await expect(channel.invokeMethod('uploadByConfig', config)).rejects.toThrow(/upload/)
})
