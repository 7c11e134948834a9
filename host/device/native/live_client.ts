/** The client for the live server's API: signed calls, and the stream of a room's events. */

import { createHmac } from 'node:crypto'
import type { DeviceContext } from '#host/device/device_context.ts'
import { exchangeHttp, streamHttp } from '#host/device/http_client.ts'
import { liveRoomErrors } from '#platform/live_room.ts'
import { PlatformException } from '#platform/standard_codec.ts'

const origin = 'https://live.plumo.example'

/** Milliseconds for each step of a call. */
const limit = 8_000
/** The server sends a heartbeat every few seconds. */
const idleTimeout = 10_000

const errorCodes: ReadonlyMap<number, string> = new Map([
  [401, liveRoomErrors.notLoggedIn],
  [404, liveRoomErrors.noSuchRoom],
])

/** Signs the request with HMAC. Fails with the error codes that the app knows. */
export async function callLiveServer<Data>(
  path: string,
  fields: object,
  context: DeviceContext,
  signal: AbortSignal,
): Promise<Data> {
  const body = JSON.stringify(fields)
  const query = `qtimestamp=${Date.now()}`
  const sign = createHmac('sha256', context.settings.signKey).update(`${query}&json=${body}`)
  const request = {
    method: 'POST',
    url: `${origin}${path}?${query}`,
    headers: [
      ['content-type', 'application/json'],
      ['qsign', sign.digest('hex')],
    ],
    body: Buffer.from(body),
    connectTimeout: limit,
    sendTimeout: limit,
    receiveTimeout: limit,
  } as const
  const reply = await exchangeHttp(request, context, signal, () => {}).catch(cannotBeReached)
  if (reply.status !== 200) cannotBeReached(new Error(`it answers with ${reply.status}`))
  const { result, error_msg, data } = JSON.parse(Buffer.from(reply.body).toString())
  if (result !== 1) {
    throw new PlatformException(errorCodes.get(result) ?? String(result), error_msg)
  }
  return data
}

function cannotBeReached(error: Error): never {
  throw new PlatformException(
    liveRoomErrors.noConnection,
    `the live rooms cannot be reached: ${error.message}`,
  )
}

/** Passes on each line of the stream that is not empty, until the connection ends or breaks. */
export async function readLiveEvents(
  ticket: string,
  context: DeviceContext,
  signal: AbortSignal,
  onLine: (line: string) => void,
): Promise<void> {
  const request = {
    method: 'GET',
    url: `${origin}/rooms/news/${ticket}`,
    connectTimeout: limit,
    receiveTimeout: idleTimeout,
  }
  await streamHttp(
    request,
    context,
    signal,
    () => {},
    async ({ status }, body) => {
      if (status !== 200) throw new Error(`the live server answers with ${status}`)
      const decoder = new TextDecoder()
      let rest = ''
      for await (const chunk of body) {
        const lines = (rest + decoder.decode(chunk, { stream: true })).split('\n')
        rest = lines.pop() ?? ''
        for (const line of lines) if (line) onLine(line)
      }
    },
  )
}
