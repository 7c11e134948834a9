import { beforeAll, expect, test, vi } from 'vitest'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import { initNetWork } from '#app/start_network.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { startServer } from '#sample_server/testing/start_server.ts'

const { deviceSettings } = await startServer()
startDevice(deviceSettings)
beforeAll(initNetWork)

const manager = HttpManager.instance
const path = '/rest/vistaStudio/common/configs'

test.each([
  { path },
  { path, fields: { body: { word: '春 "节"/\n', list: [1, null, { a: true }] } } },
  { path: `${path}?zone=%E5%8D%97+1&Area=a%26b&zone=2` },
])('the server accepts the signature of $path $fields', async (request) => {
  expect(await manager.request(request)).toMatchObject({ success: true })
})

test('a call that cannot be signed still leaves', async () => {
  const signing = vi
    .spyOn(platformApiChannelApi, 'cairnSign')
    .mockRejectedValue(new Error('no key'))
  expect(await manager.request({ path })).toMatchObject({ isError: false, message: '签名错误' })
  signing.mockRestore()
})
