/** What a user can do with the film of an own video: publish it in the maker's main app, and keep it. */

import { fileCacheManager } from '#app/cache/file_cache_manager.ts'
import { mediaCacheManager } from '#app/cache/media_cache_manager.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { settings } from '#app/config/settings.ts'
import { videoProjectChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import { platformApiChannelApi } from '#app/grpcx_init/vela_clients/platform_api.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import { downloadVideoUrl } from '#app/redux/actions.ts'
import { startToShare } from '#app/utils/share_util.ts'
import { createSavePath, parseFileNameFromUrl } from '#packages/plumo_directory/index.ts'
import { HttpManager } from '#packages/plumo_network/index.ts'

type Download = 'failed' | 'running' | { readonly path: string }

const weekInSeconds = 7 * 24 * 60 * 60

/** While the film is on its way, every view of the video tells so. */
export async function publishVideo(video: VideoInfo): Promise<void> {
  const url = video.mvUrl ?? ''
  const { isAppInstalled } = await platformApiChannelApi.isAppInstalled({
    appName: settings.mainAppPackageId,
  })
  if (!isAppInstalled) {
    showQToast('请安装青禾APP后重试')
    return
  }
  downloadVideoUrl(url)
  const download = await getFilm(video)
  downloadVideoUrl('')
  if (download === 'running') showQToast('视频正在下载中')
  else if (download === 'failed') showQToast('下载失败')
  else startToShare(download.path)
}

export async function saveVideoToAlbum(video: VideoInfo): Promise<void> {
  const url = video.mvUrl ?? ''
  if (await mediaCacheManager.getCache(url)) {
    showQToast('已保存到本地相册')
    return
  }
  showQToast('视频已开始下载')
  const download = await getFilm(video)
  if (download === 'running') showQToast('视频正在下载中')
  else if (download !== 'failed' && (await addToAlbum(url, download.path))) {
    showQToast('已保存到本地相册')
  } else showQToast('下载失败')
}

/** The album takes the file away. */
async function addToAlbum(url: string, path: string): Promise<boolean> {
  const request = { path, deleteFile: true }
  const { status, albumId } = await videoProjectChannelApi.loadFileToAlbum(request)
  if (status) await mediaCacheManager.putCache(url, 0, albumId)
  return status
}

async function getFilm({ mvUrl, photoId }: VideoInfo): Promise<Download> {
  if (!mvUrl) return 'failed'
  // A film that this phone has exported is known by the video's id.
  const known =
    (await fileCacheManager.getCache(mvUrl)) ?? (await fileCacheManager.getCache(String(photoId)))
  if (known) return { path: known }

  const path = createSavePath('res', parseFileNameFromUrl(mvUrl), { saveToExternal: true })
  let hasFailed = false
  const hasCome = await HttpManager.instance.download(mvUrl, path, {
    onDownloadFailure() {
      hasFailed = true
    },
  })
  if (!hasCome) return hasFailed ? 'failed' : 'running'
  await fileCacheManager.putCache(mvUrl, weekInSeconds, path)
  return { path }
}
