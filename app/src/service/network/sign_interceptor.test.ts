import { afterAll, expect, test, vi } from 'vitest'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import { signInterceptor } from '#app/service/network/sign_interceptor.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { startSampleServer } from '#sample_server/app.ts'

const signKey = 'shared'
const server = await startSampleServer({ port: 0, signKey })
startDevice({ signKey, siteAddresses: { '.plumo.example': server.origin } })
afterAll(() => server.close())

const manager = new HttpManager()
manager.init({
  logger: { quickAddCustomStatEvent() {} },
  cookieCallback: () => ({}),
  cookieDomainCallback: () => null,
  hostCallback: () => 'https://api.plumo.example',
  headers: {},
  interceptors: [signInterceptor],
})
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
