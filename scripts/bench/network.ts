/** What the app's copies of replies spare the phone. */

import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { signInterceptor } from '#app/service/network/sign_interceptor.ts'
import { createDevice } from '#host/device/device.ts'
import { readSettings } from '#host/device/settings.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { connectHost, linkPair } from '#platform/host_link.ts'
import { startSampleServer } from '#sample_server/app.ts'
import type { Measurement } from './measurement.ts'

export async function measure(): Promise<Measurement[]> {
  const signKey = 'bench'
  const server = await startSampleServer({ port: 0, signKey })
  const dataFolder = await mkdtemp(join(tmpdir(), 'plumo-bench-'))
  const siteAddresses = { '.plumo.example': server.origin }
  const device = createDevice({ ...readSettings({}), dataFolder, signKey, siteAddresses })
  const [app, host] = linkPair()
  device.connect(host)
  let trips = 0
  connectHost({
    ...app,
    send(channel, message) {
      trips++
      return app.send(channel, message)
    },
  })
  HttpManager.instance.init({
    // Reports leave on their own; no request waits for them.
    logger: { quickAddCustomStatEvent() {} },
    cookieCallback: () => ({ did: 'bench' }),
    cookieDomainCallback: () => '.plumo.example',
    hostCallback: () => 'https://api.plumo.example',
    headers: {},
    interceptors: [signInterceptor],
  })
  try {
    const request = { path: '/rest/vista/studio/home/v1', cacheOptions: { memoryEnable: true } }
    const { success } = await HttpManager.instance.request(request)
    if (!success) throw new Error('the server gave no reply to keep')
    trips = 0
    for (let count = 0; count < 100; count++) await HttpManager.instance.request(request)
    return [{ name: '100 requests answered from memory', value: trips, unit: 'trips', aim: 0 }]
  } finally {
    device.close()
    await server.close()
    await rm(dataFolder, { recursive: true, force: true })
  }
}
