/**
 * The two services that fetch resources for the app. Their messages have the same names, but differ.
 */

import { statfs } from 'node:fs/promises'
import type { DeviceContext } from '#host/device/device_context.ts'
import { fetchResource, findResource } from '#host/device/native/resources.ts'
import { shareSheetChannel } from '#host/device/native/share_sheet.ts'
import type { HostLink } from '#platform/host_link.ts'
import { hostService } from '#platform/host_service.ts'
import { appService, type RpcService, rpcService } from '#platform/rpc.ts'
import {
  ResourceCallbackChannel as EffectReports,
  ResourceDownloadChannel,
} from '#proto/gen/download_pb.js'
import {
  ResourceChannel,
  ResourceCallbackChannel as TemplateReports,
} from '#proto/gen/template_resource_pb.js'

/**
 * Bytes for the archive, the unpacked files and the video that is made of them. The app names this
 * figure to users who have less.
 */
const roomForTemplate = 100 * 1024 ** 2

export function templateService(context: DeviceContext, link: HostLink): RpcService {
  const app = appService(TemplateReports, link)
  const shareSheet = hostService(shareSheetChannel, link)
  return rpcService(ResourceChannel, {
    async isDeviceSpaceEnough() {
      const { bavail, bsize } = await statfs(context.roots.folder)
      return { value: bavail * bsize >= roomForTemplate }
    },
    // Without a page that can ask the user, the template stays locked.
    shareUnlock: async ({ mvId }) => ({ value: await shareSheet.offer(mvId).catch(() => false) }),
    getResPath: ({ fileInfo }) => findResource(fileInfo, context),
    unzip: ({ fileInfo }) =>
      fetchResource(fileInfo, context, (status) =>
        // As some phones do, it names the template by its hash alone.
        app.onResourceStatusChanged({ fileInfo: { hash: fileInfo?.hash ?? '' }, status }),
      ),
  })
}

export function effectService(context: DeviceContext, link: HostLink): RpcService {
  const app = appService(EffectReports, link)
  // An iPhone only downloads. It reports at once what it already has.
  const isAndroid = context.settings.platform === 'android'
  return rpcService(ResourceDownloadChannel, {
    ...(isAndroid && { getResPath: ({ fileInfo }) => findResource(fileInfo, context) }),
    resDownload: ({ fileInfo }) =>
      fetchResource(fileInfo, context, async (report) => {
        const outcome = 'filePath' in report ? 1 : 'error' in report ? 2 : 0
        // Like phones that tell the end first, and then the folder.
        if (outcome === 1) await app.onResourceStatusChanged({ fileInfo, status: { status: 1 } })
        await app.onResourceStatusChanged({ fileInfo, status: { ...report, status: outcome } })
      }),
  })
}
