/** The page with facts about the phone. */

import type { BaseKeyValue } from '#packages/q_debug_tools/contract.ts'
import {
  buildRows,
  platformRows,
  row,
  windowRows,
} from '#packages/q_debug_tools/src/deviceinfo/device_rows.ts'
import { InfoList } from '#packages/q_debug_tools/src/widgets/info_list.tsx'
import { type AndroidDetails, type IosDetails, readDeviceDetails } from '#platform/device_info.ts'

/**
 * Hands over `readRows` itself, not its result, so the list decides when the reading starts.
 */
export default function DeviceInfoPage() {
  return <InfoList read={readRows} />
}

/**
 * Puts the rows of the phone's own platform first and the rows common to both last. A platform
 * whose details are absent adds nothing. If the details cannot be read, the promise rejects and
 * there are no rows at all.
 */
async function readRows(): Promise<readonly BaseKeyValue[]> {
  const details = await readDeviceDetails()
  return [
    ...(details.android ? androidRows(details.android) : []),
    ...(details.ios ? iosRows(details.ios) : []),
    ...platformRows(details),
  ]
}

/**
 * `androidId` does not go through `row`, which would turn a null into the text "null". The scale
 * of 1 keeps paddings in pixels of the app: an inset of 24 counts as 24.
 */
const androidRows = (phone: AndroidDetails): readonly BaseKeyValue[] => [
  { key: 'androidId', value: phone.androidId },
  row('brand/manufacturer', `${phone.brand}/${phone.manufacturer}`),
  row('model', phone.model),
  row('release', `Android ${phone.release}`),
  row('Android sdkInt', phone.sdkInt),
  ...windowRows(1),
  row('codename', phone.codename),
  row('incremental', phone.incremental),
  ...buildRows(phone),
]

/**
 * The rows `release` and `version` come from `utsname`, so they describe the kernel, while
 * `systemVersion` is the version of the system itself.
 */
const iosRows = (phone: IosDetails): readonly BaseKeyValue[] => [
  row('name', phone.name),
  row('systemName', phone.systemName),
  row('systemVersion', phone.systemVersion),
  ...windowRows(1),
  row('model', phone.model),
  row('identifierForVendor', phone.identifierForVendor),
  row('sysname', phone.utsname.sysname),
  row('nodename', phone.utsname.nodename),
  row('release', phone.utsname.release),
  row('version', phone.utsname.version),
  row('machine', phone.utsname.machine),
]
