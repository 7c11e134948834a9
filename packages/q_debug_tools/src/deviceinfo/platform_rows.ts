/** Facts about the phone's system, for the phone's own page and for the browser. */

import type { BaseKeyValue } from '#packages/q_debug_tools/src/model/base_key_value.ts'
import type { DeviceDetails } from '#platform/device_info.ts'

export const row = (key: string, value: unknown): BaseKeyValue => ({ key, value: String(value) })

export const platformRows = (details: DeviceDetails): readonly BaseKeyValue[] => [
  row('numberOfProcessors', details.numberOfProcessors),
  row('localeName', details.localeName),
  row('operatingSystemVersion', details.operatingSystemVersion),
  row('localHostname', details.localHostname),
]
