/**
 * The user's films on this phone. Those in the album belong to the user, and the app only knows
 * where they are; downloads belong to the app.
 */

import { isText, placeOfFilm } from '#app/cache/downloads.ts'
import { fileCacheManager } from '#app/cache/file_cache_manager.ts'
import { mediaCacheManager } from '#app/cache/media_cache_manager.ts'
import { loadFileToAlbum, loadMvToSandBox } from '#app/cache/video_project_callback.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import * as QLog from '#app/utils/q_log.ts'
import { getFullSizeFile } from '#packages/plumo_album/index.ts'
import { checkAlbumId } from '#packages/plumo_album_search/index.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { directories, files } from '#platform/files.ts'
import type { MediaFailure } from '#proto/gen/media_failure_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

type OwnVideo = Pick<VideoInfo, 'mvUrl' | 'photoId'>
type FilmCache = typeof fileCacheManager

/** The film's path or id in the album; null if it is not there. */
export const findInAlbum = (video: OwnVideo) => find(video, mediaCacheManager)

/** The film in the album or among the downloads. */
export const findFilm = async (video: OwnVideo) =>
  (await findInAlbum(video)) ?? (await find(video, fileCacheManager))

/** Films are recorded by their ids. Earlier versions have recorded downloads by their addresses. */
async function find({ mvUrl, photoId }: OwnVideo, cache: FilmCache): Promise<string | null> {
  const known = photoId && (await cache.getCache(String(photoId)))
  const found = known || (mvUrl && (await cache.getCache(mvUrl))) || null
  // Earlier versions have kept texts, too.
  return found?.startsWith('/') && (await isText(found)) ? null : found
}

/** The path of a film that the album knows by its path or id. */
export const pathInAlbum = async (pathOrId: string) =>
  pathOrId.startsWith('/') ? pathOrId : getFullSizeFile(pathOrId)

/** The path at which an iPhone can play the film, also if the album alone knows it. */
export async function playablePath(video: OwnVideo): Promise<string> {
  const found = await findFilm(video)
  const path = found ? await pathInAlbum(found) : await loadMvToSandBox(String(video.photoId))
  if (!path) throw new Error(`the phone does not have the film ${video.photoId}`)
  return path
}

/** The album has refused a film. */
class AlbumRefusal extends Error {
  override readonly name = 'AlbumRefusal'

  constructor(readonly failure: MediaFailure) {
    super('the album does not take the film')
  }
}

/** Moves a film into the album, and resolves with its id there. */
export async function moveToAlbum(path: string, key: string): Promise<string> {
  const { status, albumId, failure } = await loadFileToAlbum(path)
  if (!status) throw new AlbumRefusal(failure)
  try {
    await mediaCacheManager.putCache(key, 0, albumId)
  } catch (error) {
    // The film is safe in the album; the app will only not find it again.
    QLog.e(`the film ${albumId} cannot be remembered: ${error}`)
  }
  return albumId
}

const isTemporary = (path: string) => path.startsWith(`${directories.temporary}/`)

/** The seconds that the album may take to find a new film. */
const kLongestSearch = 15

/** Whether the phone has put a film that it has made into its album, which may find it late. */
export async function appearsInAlbum(made: string, key: string): Promise<boolean> {
  if (isTemporary(made)) return false
  const remember = (maxAgeSeconds: number) =>
    mediaCacheManager.putCache(key, maxAgeSeconds, made).catch((error) => {
      QLog.w(`the film ${made} cannot be remembered yet: ${error}`)
    })
  // Until the album tells, the film counts as found, also if the phone ends the app meanwhile: the
  // user could download it into the album once more.
  await remember(0)
  let isFound = false
  try {
    for (let second = 0; !isFound && second < kLongestSearch; second++) {
      if (second > 0) await new Promise((resolve) => setTimeout(resolve, 1000))
      isFound = await checkAlbumId(made)
    }
  } finally {
    if (!isFound) await remember(1)
  }
  // An iPhone tells the id of a film that is already there.
  const isNamed = isFound && deviceInfo().platform === 'ios'
  if (isNamed) unawaited(moveToAlbum(made, key), 'asking for the id of a film')
  return isFound
}

/**
 * Resolves with the path at which a film that was just made will stay. One that the album has not
 * taken may lie among the temporary files, which do not outlive the app: it moves to the downloads.
 */
export async function keepFilm(made: string, videoId: string): Promise<string> {
  if (!isTemporary(made)) return made
  const path = placeOfFilm(videoId, made)
  try {
    await files.rename(made, path)
    return path
  } catch (error) {
    QLog.e(`the film ${made} ends with the app: ${error}`)
    return made
  }
}
