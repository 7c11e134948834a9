/** What phone this is. */

import { platformRows, row } from '#packages/q_debug_tools/src/deviceinfo/platform_rows.ts'
import {
  physicalSizeText,
  windowMetrics,
} from '#packages/q_debug_tools/src/deviceinfo/window_metrics.ts'
import type { BaseKeyValue } from '#packages/q_debug_tools/src/model/base_key_value.ts'
import { realNumberText } from '#packages/q_debug_tools/src/model/real_number_text.ts'
import { InfoList } from '#packages/q_debug_tools/src/widgets/info_list.tsx'
import { type AndroidDetails, type IosDetails, readDeviceDetails } from '#platform/device_info.ts'

export default function DeviceInfoPage() {
  return <InfoList read={readRows} />
}

async function readRows(): Promise<readonly BaseKeyValue[]> {
  const details = await readDeviceDetails()
  return [
    ...(details.android ? androidRows(details.android) : []),
    ...(details.ios ? iosRows(details.ios) : []),
    ...platformRows(details),
  ]
}

const androidRows = (phone: AndroidDetails): readonly BaseKeyValue[] => [
  { key: 'androidId', value: phone.androidId },
  row('brand/manufacturer', `${phone.brand}/${phone.manufacturer}`),
  row('model', phone.model),
  row('release', `Android ${phone.release}`),
  row('Android sdkInt', phone.sdkInt),
  ...windowRows(),
  row('codename', phone.codename),
  row('incremental', phone.incremental),
  row('fingerprint', phone.fingerprint),
  row('hardware', phone.hardware),
  row('host', phone.host),
  row('id', phone.id),
  row('product', phone.product),
  row('tags', phone.tags),
]

const iosRows = (phone: IosDetails): readonly BaseKeyValue[] => [
  row('name', phone.name),
  row('systemName', phone.systemName),
  row('systemVersion', phone.systemVersion),
  ...windowRows(),
  row('model', phone.model),
  row('identifierForVendor', phone.identifierForVendor),
  row('sysname', phone.utsname.sysname),
  row('nodename', phone.utsname.nodename),
  row('release', phone.utsname.release),
  row('version', phone.utsname.version),
  row('machine', phone.utsname.machine),
]

function windowRows(): readonly BaseKeyValue[] {
  const { devicePixelRatio, textScaleFactor, topPadding, bottomPadding } = windowMetrics()
  return [
    row('devicePixelRatio', realNumberText(devicePixelRatio)),
    row('textScaleFactor', realNumberText(textScaleFactor)),
    row('physicalSize', physicalSizeText()),
    row('topPadding', realNumberText(topPadding)),
    row('bottomPadding', realNumberText(bottomPadding)),
  ]
}
