/** The upload module: brings files of the phone to the places that the server has granted. */

import type { DeviceService } from '#host/device/device_context.ts'
import { transfer } from '#host/device/native/transfer.ts'
import { serveBridge } from '#host/serve_bridge.ts'
import { EventSource } from '#platform/event_channel.ts'

interface Upload {
  readonly path: string
  readonly token: string
  /** Addresses of the same server; the next one is tried when one fails. */
  readonly endpoints: readonly string[]
}

/** An event's name and its values; the first one is the file's place in the list. */
type UploadEvent =
  | readonly ['onProgress', key: number, fraction: number]
  | readonly ['onCompleteSuccess', key: number, status: string, code: number, message: string]

const channel = 'com.brindle.middleware/vela/pellam'

export const serveUploads: DeviceService = (context, link) => {
  const events = new EventSource<UploadEvent>(`${channel}.event`, link)
  let run = new AbortController()

  async function upload({ path, token, endpoints }: Upload, key: number, signal: AbortSignal) {
    const tell = (event: UploadEvent) => {
      if (!signal.aborted) events.send(event)
    }
    let reason = ''
    for (const endpoint of endpoints) {
      try {
        const url = `${endpoint}/${encodeURIComponent(token)}`
        await transfer({ method: 'PUT', url, bodyFile: path }, context, signal, (done, total) =>
          tell(['onProgress', key, done / total]),
        )
        tell(['onCompleteSuccess', key, 'Success', 0, ''])
        return
      } catch (error) {
        reason = (error as Error).message
      }
    }
    tell(['onCompleteSuccess', key, 'Failed', -1, reason])
  }

  serveBridge(channel, link, {
    uploadByConfig(config) {
      const uploads = readUploads(config)
      // The events of two runs could not be told apart.
      run.abort()
      run = new AbortController()
      const signal = AbortSignal.any([run.signal, context.pageGone])
      for (const [key, file] of uploads.entries()) void upload(file, key, signal)
    },
    cancel: () => run.abort(),
  })
}

function readUploads(config: unknown): Upload[] {
  const isText = (value: unknown) => typeof value === 'string'
  if (!Array.isArray(config)) throw new TypeError('the uploads are no list')
  return config.map((entry, key) => {
    const [path, token, endpoints] = Array.isArray(entry) ? entry : []
    const isWhole = isText(path) && isText(token) && Array.isArray(endpoints)
    if (!isWhole || endpoints.length === 0 || !endpoints.every(isText)) {
      throw new TypeError(`upload ${key} lacks its path, token or endpoints`)
    }
    return { path, token, endpoints }
  })
}
