/** Facts about the phone, for its own page and for the browser. */

import type { BaseKeyValue } from '#packages/q_debug_tools/contract.ts'
import type { AndroidDetails, DeviceDetails } from '#platform/device_info.ts'
import { decimalText } from '#toolkit/decimal_text.ts'
import { phoneScreen } from '#toolkit/screen.ts'

/** The font size of the browser if the user of the phone has not changed it. */
const standardFontSize = 16

export const row = (key: string, value: unknown): BaseKeyValue => ({ key, value: String(value) })

export const buildRows = (phone: AndroidDetails): readonly BaseKeyValue[] => [
  row('fingerprint', phone.fingerprint),
  row('hardware', phone.hardware),
  row('host', phone.host),
  row('id', phone.id),
  row('product', phone.product),
  row('tags', phone.tags),
]

/** `paddingScale`: the units of the paddings in a pixel of the app. */
export function windowRows(paddingScale: number): readonly BaseKeyValue[] {
  const { width, height, insetTop, insetBottom } = phoneScreen.value
  const fontSize = Number.parseFloat(getComputedStyle(document.documentElement).fontSize)
  const physicalSize = [width, height].map((side) => decimalText(side * devicePixelRatio))
  return [
    row('devicePixelRatio', decimalText(devicePixelRatio)),
    row('textScaleFactor', decimalText(fontSize / standardFontSize)),
    row('physicalSize', `Size(${physicalSize.join(', ')})`),
    row('topPadding', decimalText(insetTop * paddingScale)),
    row('bottomPadding', decimalText(insetBottom * paddingScale)),
  ]
}

export const platformRows = (details: DeviceDetails): readonly BaseKeyValue[] => [
  row('numberOfProcessors', details.numberOfProcessors),
  row('localeName', details.localeName),
  row('operatingSystemVersion', details.operatingSystemVersion),
  row('localHostname', details.localHostname),
]
