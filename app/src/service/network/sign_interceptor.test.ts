import { beforeAll, expect, test, vi } from 'vitest'
import { settings } from '#app/config/settings.ts'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import { signAnew } from '#app/service/network/sign_interceptor.ts'
import { initNetWork } from '#app/start_network.ts'
import { startDevice } from '#host/testing/start_device.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { type HttpRequest, sendHttp } from '#platform/http.ts'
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

test('the server accepts a changed request after it was signed again', async () => {
  const code = async (request: HttpRequest) =>
    JSON.parse(new TextDecoder().decode((await sendHttp(request)).body)).result
  const url = `${settings.apiBaseUrl}${path}?b=2&a=1`
  const changed: HttpRequest = {
    method: 'POST',
    url,
    headers: [['qsign', 'old']],
    body: new TextEncoder().encode('{"word":"春"}'),
  }
  expect(await code(changed)).toBe(403)
  expect(await code(await signAnew(changed))).toBe(1)
  const foreign = { ...changed, headers: [] }
  expect(await signAnew(foreign)).toBe(foreign)
})

test('a call that cannot be signed still leaves', async () => {
  const signing = vi
    .spyOn(platformApiChannelApi, 'cairnSign')
    .mockRejectedValue(new Error('no key'))
  expect(await manager.request({ path })).toMatchObject({ isError: false, message: '签名错误' })
  signing.mockRestore()
})
