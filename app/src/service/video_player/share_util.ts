/** Shares a finished video with the phone's other apps. */

import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as QLog from '#app/utils/q_log.ts'
import { loadFileToAlbum } from '#app/utils/video_project_callback.ts'
import { checkAlbumId } from '#packages/plumo_album_search/index.ts'
import { shareVideo } from '#packages/plumo_share/index.ts'
import { deviceInfo } from '#platform/device_info.ts'

/** Returns at once; a toast tells the user of a failure. */
export function startToShare(path: string): void {
  share(path).catch((error) => {
    QLog.e(`sharing "${path}": ${error}`)
    showQToast('发布失败')
  })
}

async function share(path: string): Promise<void> {
  await shareVideo(deviceInfo().platform === 'android' ? path : await moveToAlbum(path))
}

/** An iPhone shares what its album holds. */
async function moveToAlbum(path: string): Promise<string> {
  if (await checkAlbumId(path)) return path
  const { status, albumId } = await loadFileToAlbum(path)
  if (!status) throw new Error('the album did not take it')
  return albumId
}
