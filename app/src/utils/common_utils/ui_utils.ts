/** Which build of the app this is. */

import { settings } from '#app/config/settings.ts'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import * as QLog from '#app/utils/q_log.ts'
import { deviceInfo } from '#platform/device_info.ts'

let channel = ''

/** Called once, at start-up. A phone that does not name its shop counts as one of the public. */
export async function init(): Promise<void> {
  try {
    channel = (await platformApiChannelApi.getAndroidChannel()).value
  } catch (error) {
    QLog.w(`the phone does not name the shop of the app: ${error}`)
  }
}

/** Whether the settings lead to the tools for testers. */
export const isTestChannel = () => channel === 'TEST'

/** Whether it is a build for tests, with the tools that belong to it. */
export function isDebugPackage(): boolean {
  const { platform, packageName, appVersion } = deviceInfo()
  return (
    (platform === 'android' && channel.toUpperCase() === 'TEST') ||
    packageName.includes(settings.betaPackageId) ||
    appVersion.endsWith('debug')
  )
}
