/*
 * Sends requests through the client as initNetWork configures it, and checks the host, headers and
 * cookies that `calls` recorded. The tests share one network, the HttpManager and the values that
 * modules keep, so their order counts: the first one starts without a device id and leaves one
 * behind for the last.
 */
import { expect, test } from 'vitest'
import { settings } from '#app/config/settings.ts'
import * as DebuggerEntrance from '#app/debug/debugger_entrance.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import { serverConfig } from '#app/service/network/server_config.ts'
import { initNetData, initNetWork } from '#app/start_network.ts'
import * as Utils from '#app/utils/common_utils/ui_utils.ts'
import { deviceId, initDeviceId } from '#app/utils/deviceid_manager.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { json, startNetwork } from '#packages/plumo_network/testing/network.ts'
import { preferences } from '#platform/preferences.ts'

const { calls, answerWith } = await startNetwork()

/** Other calls may still be on their way, also those of the test before. */
const lastCall = () => calls.findLast(({ path }) => path.startsWith('/next'))

async function cookiesOfNextCall(customHost = ''): Promise<Record<string, string>> {
  await HttpManager.instance.request({ path: '/next', customHost })
  // Without a cookie header the list is empty, and the result is an empty object.
  const cookies = lastCall()?.headers.cookie?.split('; ') ?? []
  return Object.fromEntries(cookies.map((cookie) => cookie.split('=')))
}

test('every request tells which app, phone and user it comes from', async () => {
  initNetWork()
  const app = { qpn: 'tovi_creator', qpf: 'ANDROID_PHONE' }
  // The device id is still null here, so no `did` cookie is sent.
  expect(await cookiesOfNextCall()).toEqual(app)
  expect(lastCall()).toMatchObject({
    host: 'api.plumo.example',
    headers: { dock_appversion: 'plumo_1.0.0', qsignver: '1.0' },
  })

  await initDeviceId()
  const account = AccountManager.instance
  account.user = loggedInUser()
  const known = { ...app, did: deviceId, userId: '7', 'brindle.lumex_st': 'token' }
  // The passport server is another host but gets the same cookies, login included.
  expect(await cookiesOfNextCall(settings.passportBaseUrl)).toEqual(known)
  account.user = null
  expect(await cookiesOfNextCall()).toEqual({ ...app, did: deviceId })
})

test('settings that the server does not send keep their values', async () => {
  initNetWork()
  answerWith(json({ result: 1, data: { microFilmMaxUpNum: 30 } }))
  initNetData()
  await expect.poll(() => serverConfig.maxNum).toBe(30)
  // The answer names only the other setting, so the interval stays at 10.
  expect(serverConfig.pollLiveDetailInterval).toBe(10)
})

// Values are held between 2 and 600. Each expected value differs from the one in force before it
// (10, then 600, 2, 30), so the poll cannot succeed before the answer has been applied.
test.each([
  [1e10, 600],
  [1, 2],
  [30, 30],
])('a polling interval of %d seconds for a lesson becomes %d', async (sent, kept) => {
  initNetWork()
  answerWith(json({ result: 1, data: { pollLiveDetailInterval: sent } }))
  initNetData()
  await expect.poll(() => serverConfig.pollLiveDetailInterval).toBe(kept)
})

test('requests go to the servers chosen by testers, or fail if there are none', async () => {
  await Utils.init()
  await preferences.write('KEY_SERVER_INDEX', 7)
  await SpUtil.open()
  await DebuggerEntrance.applyChoices()
  initNetWork()
  // The testers' fixed id replaces `did` only where a device id exists, which the first test has
  // seen to.
  expect(await cookiesOfNextCall()).toMatchObject({ did: settings.testServers.deviceId })
  expect(lastCall()?.host).toBe('api-test.plumo.example')
  await cookiesOfNextCall(settings.passportBaseUrl)
  expect(lastCall()?.host).toBe('id-test.plumo.example')

  // "nowhere" is no absolute URL. The request resolves with `isError` set instead of rejecting.
  await preferences.write('KEY_SERVER_ENV-7', '{"DOCK_URL":"nowhere"}')
  expect((await HttpManager.instance.request({ path: '/next' })).isError).toBe(true)
})
