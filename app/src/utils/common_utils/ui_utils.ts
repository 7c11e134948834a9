/** Which build of the app this is. */

import { settings } from '#app/config/settings.ts'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import { deviceInfo } from '#platform/device_info.ts'

let channel = ''

/** Called once, at start-up. Only Android phones know the shop that the app was installed from. */
export async function init(): Promise<void> {
  if (deviceInfo().platform !== 'android') return
  const { value } = await platformApiChannelApi.getAndroidChannel()
  channel = value.toUpperCase()
}

export const isTestChannel = () => channel === 'TEST'

/** Whether it is a build for tests, with the tools that belong to it. */
export function isDebugPackage(): boolean {
  const { packageName, appVersion } = deviceInfo()
  return (
    isTestChannel() || packageName.includes(settings.betaPackageId) || appVersion.endsWith('debug')
  )
}
