/** Downloads the packages of video effects for the engine. */

import { filter, firstValueFrom, map } from 'rxjs'
import { staticAddress } from '#app/config/static_address.ts'
import { DownloadResourceService } from '#app/grpcx_init/vela_services/host_reports.ts'
import {
  convertToPb,
  type ResourceFileInfo,
} from '#app/pages/video_editor/panel_parts/resource_file_info.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { downloadChannelApi } from '#packages/plumo_download_plugin/index.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const storeKey = 'K_VIDEO_EFFECT_STORE_KEY'

/**
 * Whether the package was downloaded before. It may have been deleted since; only the phone knows.
 */
export const hasBeenFetched = ({ hash }: ResourceFileInfo): boolean =>
  SpUtil.getStringList(storeKey).includes(hash ?? '')

/** Downloads the package if necessary, and resolves with its folder. */
export async function bringEffect(resource: ResourceFileInfo): Promise<string> {
  const fileInfo = convertToPb({ ...resource, url: staticAddress(resource.url ?? '') })
  const { exists, path } = await downloadChannelApi.getResPath({ fileInfo })
  const folder = exists ? path : await fetchPackage(fileInfo)
  if (!hasBeenFetched(resource)) {
    const hashes = [...SpUtil.getStringList(storeKey), fileInfo.hash]
    unawaited(SpUtil.putStringList(storeKey, hashes), 'remembering an effect')
  }
  return folder
}

async function fetchPackage(fileInfo: ReturnType<typeof convertToPb>): Promise<string> {
  const outcome = firstValueFrom(
    DownloadResourceService.onResourceStatusChanged.pipe(
      filter((report) => report.fileInfo?.hash === fileInfo.hash),
      map(({ status }) => status),
      filter((status) => status?.status === 1 || status?.status === 2),
    ),
  )
  await downloadChannelApi.resDownload({ fileInfo })
  const { filePath, error, failure } = (await outcome) ?? {}
  if (filePath) return filePath
  throw Object.assign(new Error(`the effect ${fileInfo.hash} cannot be fetched: ${error}`), {
    failure,
  })
}
