/** The actions for the film of an own video: publish it in the maker's main app, or save it. */

import { fetchMedia, kKeptFor, kLargestFilm, placeOfFilm } from '#app/cache/downloads.ts'
import { fileCacheManager } from '#app/cache/file_cache_manager.ts'
import { findFilm, findInAlbum, moveToAlbum } from '#app/cache/own_films.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { settings } from '#app/config/settings.ts'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import { checkAlbumPermission } from '#app/service/account/permission_dialog_util.ts'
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
  const { mvUrl, photoId } = video
  const arrive = setOut(video, purpose)
  if (!arrive) return false
  try {
    const path = (await findFilm(video)) ?? (await download(mvUrl))
    if (!path) return false
    await use(path, mvUrl || String(photoId))
    return true
  } finally {
    arrive()
  }
}

/** Resolves with undefined if another part of the app is already downloading the film. */
async function download(url: string | null): Promise<string | undefined> {
  if (!url) throw new Error('the film has no address')
  const path = placeOfFilm(url)
  if (!(await fetchMedia(url, path, { largestFile: kLargestFilm }))) return undefined
  await fileCacheManager.putCache(url, kKeptFor, path)
  return path
}
