import { findFilm, pathInAlbum } from '#app/cache/own_films.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import * as QLog from '#app/utils/q_log.ts'
import { deviceInfo } from '#platform/device_info.ts'

/**
 * Finds where an own film can be played: on this phone, or at a new address in place of the one that
 * has failed.
 */
export async function findOwnFilmUrl(
  video: VideoInfo,
  failed: string | null,
): Promise<string | null> {
  const path = await findPath(video, false)
  if (path && path !== failed) return path
  if (failed === null) return null
  return (await HttpService.requestMyVideoUrl(video)) ?? findPath(video, true)
}

/**
 * An iPhone may have to fetch a film of its album from elsewhere first: that is worth the wait only
 * where the film cannot be streamed.
 */
async function findPath(video: VideoInfo, isPatient: boolean): Promise<string | null> {
  try {
    const found = await findFilm(video)
    const isAtHand = found?.startsWith('/') || deviceInfo().platform === 'android'
    return found && (isAtHand || isPatient) ? await pathInAlbum(found) : null
  } catch (error) {
    QLog.w(`the film ${video.photoId} cannot be looked for on the phone: ${error}`)
    return null
  }
}
