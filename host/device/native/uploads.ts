/** The upload module: brings files of the phone to the places that the server has granted. */

import type { DeviceService } from '#host/device/device_context.ts'
import { transfer } from '#host/device/native/transfer.ts'
import { serveBridge } from '#platform/bridge.ts'
import { EventSource } from '#platform/event_channel.ts'
import { type UploadEvent, uploadChannel, uploadEvents } from '#platform/uploads.ts'

interface Upload {
  readonly path: string
  readonly token: string
  readonly endpoints: readonly string[]
}

export const serveUploads: DeviceService = (context, link) => {
  const events = new EventSource(uploadEvents, link)
  let run = new AbortController()

  // Tries the endpoints in order and stops at the first that takes the file. `key` is the upload's
  // index in the list and goes into its events, so that files on their way at the same time can be
  // told apart. Where the first of two endpoints fails midway, progress may start again from a
  // lower value.
  async function upload({ path, token, endpoints }: Upload, key: number, signal: AbortSignal) {
    // After an abort nothing more is sent, not even a final event for the uploads that it ended.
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
        // Each failure replaces the one before, so the final event names the last endpoint's error
        // alone.
        reason = (error as Error).message
      }
    }
    tell(['onCompleteSuccess', key, 'Failed', -1, reason])
  }

  serveBridge(uploadChannel, link, {
    uploadByConfig(config) {
      // Has to come before the abort: one malformed entry makes this throw for the whole list, and
      // the earlier run then goes on undisturbed.
      const uploads = readUploads(config)
      // The events of two runs could not be told apart.
      run.abort()
      run = new AbortController()
      const signal = AbortSignal.any([run.signal, context.pageGone])
      // Not awaited: the files go up side by side, and their results come as events alone.
      for (const [key, file] of uploads.entries()) void upload(file, key, signal)
    },
    cancel: () => run.abort(),
  })
}

/** The app takes tokens and endpoints from the server, so they may be missing. */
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
