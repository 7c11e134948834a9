/** Small calls of the app that belong to no other service. */

import { createHmac } from 'node:crypto'
import { join } from 'node:path'
import type { DeviceContext } from '#host/device/device_context.ts'
import { logFile } from '#host/device/native/log_file.ts'
import { refreshRate } from '#host/device/native/probes.ts'
import { libraryFolder } from '#host/device/native/resources.ts'
import { type RpcService, rpcService } from '#platform/rpc.ts'
import { LogLevel, PlatformApiChannel } from '#proto/gen/platform_api_pb.js'

export function platformApiService({ settings }: DeviceContext): RpcService {
  const append = logFile(join(settings.dataFolder, 'phone.log'))
  return rpcService(PlatformApiChannel, {
    printLog({ logLevel, logTag, logText }) {
      append(`${new Date().toISOString()} ${LogLevel[logLevel]} [${logTag}] ${logText}`)
    },
    getAndroidChannel: () => ({ value: settings.channel }),
    getRefreshRate: () => ({ value: refreshRate }),
    getiOSSanBoxPath: () => ({ info: { libDir: libraryFolder } }),
    // The phone keeps nothing of its own for a user.
    userLogin() {},
    userPreLogout() {},
    userLogout() {},
    // The browser asks its user when the recorder starts.
    enableRecord: () => ({ status: true }),
    cairnSign: ({ input }) => ({
      sign: createHmac('sha256', settings.signKey).update(input).digest('hex'),
    }),
    isAppInstalled: ({ appName }) => ({
      isAppInstalled: settings.installedApps.includes(appName),
    }),
  })
}
