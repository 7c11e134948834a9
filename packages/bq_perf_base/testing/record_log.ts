/** A host for tests that keeps the app's records, in the order in which they arrive. */

import { connectHost, type HostLink, linkPair } from '#platform/host_link.ts'
import { logSdkChannel } from '#platform/log_sdk.ts'
import { MethodChannel } from '#platform/method_channel.ts'

export interface ArrivedRecord {
  readonly method: string
  readonly [field: string]: unknown
}

export function startRecordLog(): { records: ArrivedRecord[]; host: HostLink } {
  const [app, host] = linkPair()
  const records: ArrivedRecord[] = []
  new MethodChannel(logSdkChannel, host).setMethodCallHandler((call) => {
    const { method, arguments: record } = call
    if (typeof record === 'string') records.push({ method, ...JSON.parse(record) })
  })
  connectHost(app)
  return { records, host }
}
