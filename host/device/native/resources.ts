/** Templates and effects: archives from the network, each unpacked into a folder of its own. */

import { randomUUID } from 'node:crypto'
import { existsSync } from 'node:fs'
import { fromEvent, Subject, takeUntil } from 'rxjs'
import type { DeviceContext } from '#host/device/device_context.ts'
import { transfer } from '#host/device/native/transfer.ts'
import { unpack } from '#host/device/native/unpack.ts'
import { replaceFile } from '#host/device/replace_file.ts'
import { directories } from '#platform/files.ts'
import { failureOf } from '#platform/media_failure.ts'
import { PlatformException } from '#platform/standard_codec.ts'
import { MediaFailure } from '#proto/gen/media_failure_pb.js'
import { deletePatiently } from '../../../scripts/patient_files.js'

export const libraryFolder = directories.support
/** On an iPhone the app itself looks for effects at this place below the library folder. */
const resourcesFolder = `${libraryFolder}/Caches/resource_file/obj`

/** How a fetch goes on. The last report has the folder or the error. */
export type FetchReport =
  | { readonly downloadSize: bigint; readonly totalSize: bigint }
  | { readonly filePath: string }
  | { readonly error: string; readonly failure: MediaFailure }

interface Resource {
  readonly hash: string
  readonly url: string
}

const nothing: Resource = { hash: '', url: '' }

/** By their places on disk: simultaneous requests for the same resource share one download. */
const fetches = new Map<string, Subject<FetchReport>>()

export function findResource({ hash }: Resource = nothing, { roots }: DeviceContext) {
  const path = folderOf(hash)
  return existsSync(roots.resolve(path)) ? { exists: true, path } : { exists: false }
}

/** Sends the progress for as long as the page is connected. */
export function fetchResource(
  { hash, url }: Resource = nothing,
  context: DeviceContext,
  tell: (report: FetchReport) => Promise<unknown>,
): void {
  const path = folderOf(hash)
  const place = context.roots.resolve(path)
  const running = fetches.get(place) ?? startFetch(url, path, context)
  fetches.set(place, running)
  running.pipe(takeUntil(fromEvent(context.pageGone, 'abort'))).subscribe((report) => {
    // A report is lost while no page is connected, as on every phone.
    tell(report).catch(() => {})
  })
}

/** Continues when the page is reloaded, so that the download does not start again. */
function startFetch(url: string, path: string, context: DeviceContext) {
  const reports = new Subject<FetchReport>()
  const end = (report: FetchReport) => {
    fetches.delete(context.roots.resolve(path))
    reports.next(report)
    reports.complete()
  }
  bring(url, path, context, (done, total) =>
    reports.next({ downloadSize: BigInt(done), totalSize: BigInt(Math.max(0, total)) }),
  ).then(
    () => end({ filePath: path }),
    (error: Error) => end({ error: error.message, failure: failureOf(error) }),
  )
  return reports
}

async function bring(
  url: string,
  path: string,
  context: DeviceContext,
  onProgress: (done: number, total: number) => void,
): Promise<void> {
  if (existsSync(context.roots.resolve(path))) return
  const download = `${directories.temporary}/${randomUUID()}`
  const archive = context.roots.resolve(download)
  try {
    await transfer(
      { method: 'GET', url, saveAs: download },
      context,
      context.deviceClosed,
      onProgress,
    )
    await replaceFile(path, context.roots, (part) => unpack(archive, part)).catch((error) => {
      throw Object.assign(error, { failure: failureOf(error) || MediaFailure.DAMAGED })
    })
  } finally {
    await deletePatiently(archive)
  }
}

/** The name comes from the network: against path traversal it must be one plain path segment. */
function folderOf(hash: string): string {
  if (/^(?!\.+$)[\w.-]+$/.test(hash)) return `${resourcesFolder}/${hash}`
  throw new PlatformException('bad_name', `"${hash}" cannot name a resource`)
}
