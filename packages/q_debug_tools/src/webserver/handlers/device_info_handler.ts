/** Sends facts about the phone to the browser. */

import type { DeviceInfo } from '#packages/q_debug_tools/contract.ts'
import {
  buildRows,
  platformRows,
  row,
  windowRows,
} from '#packages/q_debug_tools/src/deviceinfo/device_rows.ts'
import { AbsAppHandler, ok } from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import {
  type AndroidDetails,
  type DeviceDetails,
  type IosDetails,
  readDeviceDetails,
} from '#platform/device_info.ts'
import { once } from '#platform/once.ts'

/**
 * Has a route for `/info` only and leaves other paths unanswered.
 */
export class DeviceInfoHandler extends AbsAppHandler {
  /** Read once, so that the size of the window is that of the first request. */
  private readonly read = once(async () => describe(await readDeviceDetails()))

  constructor() {
    super('/api/device/')
    this.router.get('/info', async () => ok(await this.read()))
  }
}

/**
 * Brings either kind of phone into the one form that the page reads. The rows about the window and
 * the platform are added here, as they do not depend on the kind.
 */
function describe(details: DeviceDetails): DeviceInfo {
  const { android, ios } = details
  // Gives undefined if neither part is there, which the next line turns into an error.
  const phone = android ? describeAndroid(android) : ios && describeIos(ios)
  if (!phone) throw new Error('the phone tells nothing about itself')
  return { ...phone, window: windowRows(devicePixelRatio), platform: platformRows(details) }
}

/**
 * The id is sent twice, as `identifier` and as the first extra row. That row is built without
 * row(), so its value stays just as the phone gave it.
 */
const describeAndroid = (phone: AndroidDetails) => ({
  brand: phone.brand,
  model: phone.model,
  version: phone.release,
  identifier: phone.androidId,
  extra: [
    { key: 'androidId', value: phone.androidId },
    row('VERSION.sdkInt', phone.sdkInt),
    row('VERSION.codename', phone.codename),
    row('VERSION.incremental', phone.incremental),
    ...buildRows(phone),
  ],
})

/**
 * The details name no brand, so it is fixed. `machine` is the identifier of the hardware, such as
 * `iPhone14,5`, and not the name under which the phone is sold.
 */
const describeIos = (phone: IosDetails) => ({
  brand: 'Apple',
  model: phone.utsname.machine,
  version: phone.systemVersion,
  identifier: phone.identifierForVendor,
  extra: [
    row('name', phone.name),
    row('systemName', phone.systemName),
    row('identifierForVendor', phone.identifierForVendor),
    row('utsname.sysname', phone.utsname.sysname),
    row('utsname.nodename', phone.utsname.nodename),
    row('utsname.release', phone.utsname.release),
    row('utsname.version', phone.utsname.version),
  ],
})
