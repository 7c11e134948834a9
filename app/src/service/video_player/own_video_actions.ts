/** The actions for the film of an own video: publish it in the maker's main app, or save it. */

import { fetchMedia, isRefused, kKeptFor, kLargestFilm, placeOfFilm } from '#app/cache/downloads.ts'
import { fileCacheManager } from '#app/cache/file_cache_manager.ts'
import { findFilm, findInAlbum, moveToAlbum } from '#app/cache/own_films.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { settings } from '#app/config/settings.ts'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import { checkAlbumPermission } from '#app/service/account/permission_dialog_util.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { playerIdOf } from '#app/service/video_player/film_of.ts'
import { type Purpose, setOut } from '#app/service/video_player/films_under_way.ts'
import { startToShare } from '#app/service/video_player/share_util.ts'
import { failureText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import { deviceInfo } from '#platform/device_info.ts'

const running = '视频正在下载中'

/** Publishes the film. While it is downloading, every view of the video shows that. */
export async function publishVideo(video: VideoInfo): Promise<void> {
  try {
    const { isAppInstalled } = await platformApiChannelApi.isAppInstalled({
      appName: settings.mainAppPackageId,
    })
    if (!isAppInstalled) return showQToast('请安装青禾APP后重试')
    // An iPhone can only share films of its album.
    if (deviceInfo().platform === 'ios' && !(await checkAlbumPermission())) return
    if (!(await withFilm(video, 'publishing', startToShare))) showQToast(running)
  } catch (error) {
    tell(video, error, '发布失败')
  }
}

export async function saveVideoToAlbum(video: VideoInfo): Promise<void> {
  try {
    if (await findInAlbum(video)) return showQToast('已保存到本地相册')
    if (!(await checkAlbumPermission())) return
    showQToast('视频已开始下载')
    const isSaved = await withFilm(video, 'saving', moveToAlbum)
    showQToast(isSaved ? '已保存到本地相册' : running)
  } catch (error) {
    tell(video, error, '下载失败')
  }
}

function tell({ mvUrl }: VideoInfo, error: unknown, usual: string): void {
  QLog.e(`the film ${mvUrl} cannot be used: ${error}`)
  showQToast(failureText(error, usual))
}

/**
 * Finds or downloads the film, and calls `use` with its path and its key in the cache. Resolves
 * with false if the film is already being downloaded.
 */
async function withFilm(
  video: VideoInfo,
  purpose: Purpose,
  use: (path: string, key: string) => unknown,
): Promise<boolean> {
  const arrive = setOut(video, purpose)
  if (!arrive) return false
  try {
    const path = (await findFilm(video)) ?? (await download(video))
    if (!path) return false
    await use(path, playerIdOf(video))
    return true
  } finally {
    arrive()
  }
}

/** Resolves with undefined if another part of the app is already downloading the film. */
async function download(video: VideoInfo): Promise<string | undefined> {
  const { mvUrl } = video
  if (!mvUrl) throw new Error('the film has no address')
  const key = playerIdOf(video)
  const path = placeOfFilm(key, mvUrl)
  const fetchFrom = (url: string) => fetchMedia(url, path, { largestFile: kLargestFilm })
  const hasCome = await fetchFrom(mvUrl).catch(async (error) => {
    const newUrl = isRefused(error) && (await HttpService.requestMyVideoUrl(video))
    if (!newUrl) throw error
    return fetchFrom(newUrl)
  })
  if (!hasCome) return undefined
  await fileCacheManager.putCache(key, kKeptFor, path)
  return path
}
