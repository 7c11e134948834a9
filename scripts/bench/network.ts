/** How many calls to the phone the app's memory cache saves. */

import { signInterceptor } from '#app/service/network/sign_interceptor.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { connectHost, type HostLink } from '#platform/host_link.ts'
import { startSampleServer } from '#sample_server/app.ts'
import type { Measurement } from './measurement.ts'
import { onPhone } from './phone.ts'

export async function count(): Promise<Measurement[]> {
  // The server and the phone are given the same key, and the phone is told to find the
  // `.plumo.example` sites at the local server.
  const signKey = 'bench'
  const server = await startSampleServer({ port: 0, signKey })
  const siteAddresses = { '.plumo.example': server.origin }
  try {
    const value = await onPhone(tripsOfCopies, { signKey, siteAddresses })
    return [{ name: '100 requests answered from memory', value, unit: 'trips', aim: 0 }]
  } finally {
    await server.close()
  }
}

async function tripsOfCopies(link: HostLink): Promise<number> {
  let trips = 0
  // `onPhone` has already connected the app by a plain link. Connecting again puts in one that
  // counts each message to the phone and then passes it on, so a trip is one `send`.
  connectHost({
    ...link,
    send(channel, message) {
      trips++
      return link.send(channel, message)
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
  const request = { path: '/rest/vista/studio/home/v1', cacheOptions: { memoryEnable: true } }
  // The first request has to go out and fill the cache. A failed one would leave nothing to answer
  // from, so it stops the measurement. The counter is then set back, and only the 100 repeats
  // count.
  const { success } = await HttpManager.instance.request(request)
  if (!success) throw new Error('the server gave no reply to keep')
  trips = 0
  for (let count = 0; count < 100; count++) await HttpManager.instance.request(request)
  return trips
}
