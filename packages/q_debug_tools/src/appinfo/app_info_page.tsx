/** The page with the app's name, version and build. */

import type { BaseKeyValue } from '#packages/q_debug_tools/contract.ts'
import { buildInfo } from '#packages/q_debug_tools/src/appinfo/build_info.ts'
import { InfoList } from '#packages/q_debug_tools/src/widgets/info_list.tsx'
import { deviceInfo } from '#platform/device_info.ts'

export default function AppInfoPage() {
  return <InfoList read={readRows} />
}

async function readRows(): Promise<readonly BaseKeyValue[]> {
  const { appName, packageName, appVersion, buildNumber } = deviceInfo()
  return [
    { key: 'appName', value: appName },
    { key: 'package', value: packageName },
    { key: 'version', value: appVersion },
    { key: 'buildNumber', value: buildNumber },
    { key: 'runMode', value: 'Release' },
    ...buildInfo,
  ]
}
