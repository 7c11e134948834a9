/** Downloads the packages of video effects for the engine. */

import { defer, delay, filter, firstValueFrom, ignoreElements, map, merge } from 'rxjs'
import { staticAddress } from '#app/config/static_address.ts'
import { DownloadResourceService } from '#app/grpcx_init/vela_services/host_reports.ts'
import {
  convertToPb,
  type ResourceFileInfo,
} from '#app/pages/video_editor/panel_parts/resource_file_info.ts'
import * as SpUtil from '#app/utils/sp_util.ts'
import { downloadChannelApi } from '#packages/plumo_download_plugin/index.ts'
import { deviceInfo } from '#platform/device_info.ts'
import type { ResStatus } from '#proto/gen/download_pb.js'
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
  const folder = (await findPackage(fileInfo)) ?? (await fetchPackage(fileInfo))
  if (!hasBeenFetched(resource)) {
    const hashes = [...SpUtil.getStringList(storeKey), fileInfo.hash]
    unawaited(SpUtil.putStringList(storeKey, hashes), 'remembering an effect')
  }
  return folder
}

type FileInfo = ReturnType<typeof convertToPb>

/** An iPhone cannot be asked: there the download reports a package that it already has. */
async function findPackage(fileInfo: FileInfo): Promise<string | undefined> {
  if (deviceInfo().platform === 'ios') return undefined
  const { exists, path } = await downloadChannelApi.getResPath({ fileInfo })
  return exists ? path : undefined
}

/** Milliseconds. Phones may tell the end first, and then the folder; some never tell it. */
const kFolderTimeout = 5_000

/** Phones may tell the outcome by the file or the error alone. */
const isLast = (report: ResStatus | undefined): boolean =>
  report?.status === 2 || Boolean(report?.filePath || report?.error)

async function fetchPackage(fileInfo: FileInfo): Promise<string> {
  const reports = DownloadResourceService.onResourceStatusChanged.pipe(
    filter((report) => report.fileInfo?.hash === fileInfo.hash),
    map(({ status }) => status),
  )
  const outcome = reports.pipe(filter(isLast))
  const untold = reports.pipe(
    filter((report) => report?.status === 1),
    delay(kFolderTimeout),
  )
  // Only a failure of the call counts: its reply says nothing about the download.
  const start = defer(() => downloadChannelApi.resDownload({ fileInfo })).pipe(ignoreElements())
  const report = await firstValueFrom(merge(outcome, untold, start))
  const { status, filePath, error, failure } = report ?? {}
  const folder = filePath || (status === 1 && (await findPackage(fileInfo)))
  if (folder) return folder
  throw Object.assign(new Error(`the effect ${fileInfo.hash} cannot be fetched: ${error}`), {
    failure,
  })
}
