/** Lets an outside service check photos before a video is made of them. */

import { settings } from '#app/config/settings.ts'
import { resizeImage } from '#app/pages/template/template_video/util/image_resizer.ts'
import { isVideo } from '#app/utils/media_utils.ts'
import * as QLog from '#app/utils/q_log.ts'
import { sendHttp } from '#platform/http.ts'
import { privateSettings } from '#platform/private_settings.ts'
import type { MvReplaceableAsset } from '#proto/gen/template_pb.js'

interface PhotoAuditResult {
  readonly pass: boolean
  /** The indices of the rejected photos. Empty if the photos could not be checked. */
  readonly failedPhotos: readonly number[]
}

/** In milliseconds. */
const auditTimeout = 5000

const failed: PhotoAuditResult = { pass: false, failedPhotos: [] }

/** Checks the photos in the slots of a template, and names the slots whose photos are rejected. */
export async function auditSlots(
  slots: readonly MvReplaceableAsset[],
  timeLimit = auditTimeout,
): Promise<PhotoAuditResult> {
  const photos = slots.flatMap((slot, place) => {
    const path = slot.mediaType === 1 ? undefined : photoOf(slot)
    return path ? [{ path, place }] : []
  })
  const paths = photos.map(({ path }) => path)
  const { pass, failedPhotos } = await auditPhotos(paths, timeLimit)
  return { pass, failedPhotos: failedPhotos.flatMap((index) => photos[index]?.place ?? []) }
}

/** The photo of a slot, or the original photo if the template has made a film of it. */
function photoOf({ replaceFile, replaceFileOrigin }: MvReplaceableAsset): string | undefined {
  return isVideo(replaceFile?.path ?? '') ? replaceFileOrigin?.path : replaceFile?.path
}

/**
 * Checks the photos. The time limit, in milliseconds, begins when they are sent. Never rejects:
 * photos that could not be checked have not passed.
 */
export async function auditPhotos(
  paths: readonly string[],
  timeLimit: number,
): Promise<PhotoAuditResult> {
  try {
    const photos: Uint8Array[] = []
    // One after the other, since each photo takes a lot of memory while it is resized.
    for (const path of paths) photos.push(await resizeImage(path))
    // Loaded here, since most templates never need the cipher.
    const { auditRequest } = await import('#app/pages/template/template_video/net/audit_request.ts')
    const url = `${settings.photoAuditBaseUrl}/rest/n/qmovie/app/autoAuditImageStr`
    const request = auditRequest(url, photos, await privateSettings.photoAudit())
    const reply = await sendHttp(
      { method: 'POST', url, ...request },
      { signal: AbortSignal.timeout(timeLimit) },
    )
    const text = new TextDecoder().decode(reply.body)
    QLog.i(`auditPhotos: audit result: ${text}`)
    return resultFrom(JSON.parse(text))
  } catch (error) {
    QLog.w(`auditPhotos: ${error}`)
    return failed
  }
}

export function resultFrom(reply: {
  readonly result?: unknown
  readonly auditStatus?: unknown
  readonly failedList?: unknown
}): PhotoAuditResult {
  const { result, auditStatus, failedList } = reply
  const places = Array.isArray(failedList) ? failedList : []
  return {
    pass: result === 1 && auditStatus === 1,
    failedPhotos: places.filter((place) => Number.isInteger(place) && place >= 0),
  }
}
