/** How long a page of a feed takes from the server's reply to the views. */

import { VideoListBloc } from '#app/blocs/video_list_bloc.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { videoInfo, videos } from '#sample_server/content/videos.ts'
import { mapOf } from '#toolkit/json_reader.ts'
import { parseJson, writeJson } from '#toolkit/json_text.ts'
import type { Measurement } from './measurement.ts'
import { onPhone } from './phone.ts'

export const measure = (): Promise<Measurement[]> => onPhone(timesOfPages)

async function timesOfPages(): Promise<Measurement[]> {
  const body = writeJson({
    result: 1,
    data: { inspiredAds: videos.slice(0, 30).map(videoInfo) },
  })
  // Set by the interceptor at every request and read after getNewData, which works because the
  // loop awaits one request at a time.
  let arrival = 0
  HttpManager.instance.init({
    logger: { quickAddCustomStatEvent() {} },
    cookieCallback: () => ({}),
    cookieDomainCallback: () => null,
    hostCallback: () => 'https://api.plumo.example',
    headers: {},
    interceptors: [
      {
        async onRequest({ url }) {
          // The interceptor answers without any network. Its clock starts before the body is
          // parsed, so parsing counts, while writing the body once above does not.
          arrival = performance.now()
          return {
            url,
            status: 200,
            statusText: '',
            headers: new Headers(),
            body: new Uint8Array(),
            map: mapOf(parseJson(body)),
            source: 'remote',
          }
        },
      },
    ],
  })
  const feed = new VideoListBloc()
  const times: number[] = []
  for (let run = 0; run < 50; run++) {
    await feed.getNewData()
    times.push(performance.now() - arrival)
    // Each run must replace the previous page: appending would give 60 entries on the second run.
    // With fewer than 30 sample videos this would throw too.
    if (feed.content.value.items.length !== 30) throw new Error('the feed has not taken its page')
  }
  // The slowest of the 50 runs counts, so the first one, with code not yet warmed up, is included.
  const value = Math.max(...times)
  return [{ name: '30 feed entries, parsed and published', value, unit: 'ms', aim: 16 }]
}
