/*
 * Starts the whole app in a browser against a host played by the test, and checks that its first
 * requests already carry the device id and the login. The test answers for device, preferences,
 * secure storage and HTTP over one end of a link pair, while the app gets the other. The services
 * must be in place before main runs, since it calls them while starting.
 */
import { expect, test } from 'vitest'
import { main } from '#app/main.tsx'
import { type DeviceInfoService, deviceInfo, deviceInfoChannel } from '#platform/device_info.ts'
import { linkPair } from '#platform/host_link.ts'
import { serveHostService } from '#platform/host_service.ts'
import { type HttpService, httpChannel } from '#platform/http.ts'
import { type PreferencesService, preferencesChannel } from '#platform/preferences.ts'
import { type SecureStorageService, secureStorageChannel } from '#platform/secure_storage.ts'

/**
 * What an earlier run would have stored: consent, device id and a login. The expected cookie is
 * made up of these values.
 */
const secrets = new Map([
  ['PrivacyDialogManagerAgreeKey', 'AGREE'],
  ['DeviceIdManagerDeviceIdKey', 'phone-1'],
  ['QAccountManagerUserInfoKey', '{}'],
  ['QAccountManagerUCUserInfoKey', '{"userId":7,"passToken":"pass","brindle.lumex_st":"token"}'],
])

test('the first requests name the phone and its user', async () => {
  const [app, host] = linkPair()
  const phone = deviceInfo()
  serveHostService<Pick<DeviceInfoService, 'read'>>(deviceInfoChannel, host, {
    read: async () => phone,
  })
  serveHostService<Pick<PreferencesService, 'readAll'>>(preferencesChannel, host, {
    readAll: async () => ({}),
  })
  serveHostService<Pick<SecureStorageService, 'read'>>(secureStorageChannel, host, {
    async read(key) {
      // Makes secure storage slow, so that a request which does not wait for the stored login
      // would be sent without its cookie and fail the test.
      await new Promise((resolve) => setTimeout(resolve, 300))
      return secrets.get(key) ?? null
    },
  })
  const cookies: (string | undefined)[] = []
  serveHostService<Pick<HttpService, 'send'>>(httpChannel, host, {
    async send(_, { headers }) {
      // Notes the cookie before failing the request. A request without one is recorded as
      // undefined and so fails the final check instead of going unnoticed.
      cookies.push(headers?.find(([name]) => name === 'cookie')?.[1])
      throw new Error('there is no server')
    },
  })
  // Otherwise the requests would wait for it, and not for the phone.
  await import('tough-cookie')
  await main(app, document.body)
  // main may return before the requests are out, so the test waits until at least four have been
  // recorded.
  await expect.poll(() => cookies.length).toBeGreaterThan(3)
  const known = /userId=7; brindle.lumex_st=token; did=phone-1/
  // Builds one expectation for each recorded cookie, so a single request without the user or the
  // device fails the test, however many there are.
  expect(cookies).toEqual(cookies.map(() => expect.stringMatching(known)))
})
