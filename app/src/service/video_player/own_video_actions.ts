/** What a user can do with the film of an own video: publish it in the maker's main app, and keep it. */

import { placeOfFilm } from '#app/cache/downloads.ts'
import { fileCacheManager } from '#app/cache/file_cache_manager.ts'
import { findFilm, findInAlbum, moveToAlbum } from '#app/cache/own_films.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { settings } from '#app/config/settings.ts'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import { checkAlbumPermission } from '#app/service/account/permission_dialog_util.tsx'
import { setOut } from '#app/service/video_player/films_under_way.ts'
import { startToShare } from '#app/service/video_player/share_util.ts'
import * as QLog from '#app/utils/q_log.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'
import { deviceInfo } from '#platform/device_info.ts'

type Outcome = 'done' | 'failed' | 'running'

const running = '视频正在下载中'
const weekInSeconds = 7 * 24 * 60 * 60
/** Bytes; exports last ten minutes at most. */
const kLargestFilm = 2 * 1024 ** 3

/** While the film is loading, every view of the video tells so. */
export async function publishVideo(video: VideoInfo): Promise<void> {
  const { isAppInstalled } = await platformApiChannelApi.isAppInstalled({
    appName: settings.mainAppPackageId,
  })
  if (!isAppInstalled) {
    showQToast('请安装青禾APP后重试')
    return
  }
  // An iPhone shares what its album holds.
  if (deviceInfo().platform === 'ios' && !(await checkAlbumPermission())) return
  const outcome = await withFilm(video, 'publishing', async (path, key) => {
    startToShare(path, key)
    return true
  })
  if (outcome !== 'done') showQToast(outcome === 'running' ? running : '发布失败')
}

export async function saveVideoToAlbum(video: VideoInfo): Promise<void> {
  if (await findInAlbum(video)) {
    showQToast('已保存到本地相册')
    return
  }
  if (!(await checkAlbumPermission())) return
  showQToast('视频已开始下载')
  const outcome = await withFilm(
    video,
    'saving',
    async (path, key) => (await moveToAlbum(path, key)) !== null,
  )
  showQToast({ done: '已保存到本地相册', running, failed: '下载失败' }[outcome])
}

/** `use` gets the film, and the key by which it is found again. */
async function withFilm(
  video: VideoInfo,
  purpose: 'publishing' | 'saving',
  use: (path: string, key: string) => Promise<boolean>,
): Promise<Outcome> {
  const { mvUrl, photoId } = video
  const arrive = setOut(video, purpose)
  if (!arrive) return 'running'
  try {
    const known = await findFilm(video)
    const film = known ? { path: known } : mvUrl ? await download(mvUrl) : 'failed'
    if (typeof film === 'string') return film
    return (await use(film.path, mvUrl || String(photoId))) ? 'done' : 'failed'
  } catch (error) {
    QLog.e(`the film ${mvUrl} cannot be used: ${error}`)
    return 'failed'
  } finally {
    arrive()
  }
}

async function download(url: string): Promise<'failed' | 'running' | { readonly path: string }> {
  const path = placeOfFilm(url)
  let hasFailed = false
  const hasCome = await HttpManager.instance.download(url, path, {
    largestFile: kLargestFilm,
    onDownloadFailure() {
      hasFailed = true
    },
  })
  // Without a failure another part of the app is fetching it.
  if (!hasCome) return hasFailed ? 'failed' : 'running'
  await fileCacheManager.putCache(url, weekInSeconds, path)
  return { path }
}
