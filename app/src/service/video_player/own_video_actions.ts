/** What a user can do with the film of an own video: publish it in the maker's main app, and keep it. */

import { placeOfFilm } from '#app/cache/downloads.ts'
import { fileCacheManager } from '#app/cache/file_cache_manager.ts'
import { findFilm, findInAlbum, moveToAlbum } from '#app/cache/own_films.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { settings } from '#app/config/settings.ts'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import { downloadVideoUrl } from '#app/redux/actions.ts'
import { store } from '#app/redux/store.ts'
import { checkAlbumPermission } from '#app/service/account/permission_dialog_util.tsx'
import { startToShare } from '#app/service/video_player/share_util.ts'
import * as QLog from '#app/utils/q_log.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'

type Outcome = 'done' | 'failed' | 'running'

const downloadTexts = { failed: '下载失败', running: '视频正在下载中' } as const
/** Each film is fetched and handed over once at a time. */
const underWay = new Set<string>()
const weekInSeconds = 7 * 24 * 60 * 60
/** Bytes; exports last ten minutes at most. */
const kLargestFilm = 2 * 1024 ** 3

/** While the film is loading, every view of the video tells so. */
export async function publishVideo(video: VideoInfo): Promise<void> {
  const url = video.mvUrl ?? ''
  const { isAppInstalled } = await platformApiChannelApi.isAppInstalled({
    appName: settings.mainAppPackageId,
  })
  if (!isAppInstalled) {
    showQToast('请安装青禾APP后重试')
    return
  }
  if (underWay.has(url)) {
    showQToast(downloadTexts.running)
    return
  }
  downloadVideoUrl(url)
  const outcome = await withFilm(video, async (path, url) => {
    startToShare(path, url)
    return true
  })
  // Another film may be on its way by now.
  if (store.getState().downloadVideoUrl === url) downloadVideoUrl('')
  if (outcome !== 'done') showQToast(downloadTexts[outcome])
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
    async (path, url) => (await moveToAlbum(path, url)) !== null,
  )
  showQToast(outcome === 'done' ? '已保存到本地相册' : downloadTexts[outcome])
}

async function withFilm(
  video: VideoInfo,
  use: (path: string, url: string) => Promise<boolean>,
): Promise<Outcome> {
  const { mvUrl } = video
  if (!mvUrl) return 'failed'
  if (underWay.has(mvUrl)) return 'running'
  underWay.add(mvUrl)
  try {
    const known = await findFilm(video)
    const film = known ? { path: known } : await download(mvUrl)
    if (typeof film === 'string') return film
    return (await use(film.path, mvUrl)) ? 'done' : 'failed'
  } catch (error) {
    QLog.e(`the film ${mvUrl} cannot be used: ${error}`)
    return 'failed'
  } finally {
    underWay.delete(mvUrl)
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
