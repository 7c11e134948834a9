/*
 * Answers GET `/api/app/info` with the app's names and version, asked of the phone at each
 * request, and the facts about the build as `extra`. Other paths under the prefix stay unanswered,
 * so another handler may take them.
 */
import type { AppInfo } from '#packages/q_debug_tools/contract.ts'
import { buildInfo } from '#packages/q_debug_tools/src/appinfo/build_info.ts'
import { AbsAppHandler, ok } from '#packages/q_debug_tools/src/webserver/abs_app_handler.ts'
import { deviceInfo } from '#platform/device_info.ts'

/** Sends facts about the app and its build to the browser. */
export class AppInfoHandler extends AbsAppHandler {
  constructor() {
    super('/api/app/')
    this.router.get('/info', () => {
      const { appName, packageName, appVersion, buildNumber } = deviceInfo()
      return ok({
        appName,
        package: packageName,
        version: appVersion,
        buildNumber,
        extra: buildInfo,
      } satisfies AppInfo)
    })
  }
}
