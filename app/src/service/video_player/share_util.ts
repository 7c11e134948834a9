/** Shares a finished video with the phone's other apps. */

import { moveToAlbum } from '#app/cache/own_films.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { failureText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import { checkAlbumId } from '#packages/plumo_album_search/index.ts'
import { shareVideo } from '#packages/plumo_share/index.ts'
import { deviceInfo } from '#platform/device_info.ts'

/** Returns at once; a toast tells the user of a failure. `url` is that of the video. */
export function startToShare(path: string, url: string): void {
  share(path, url).catch((error) => {
    QLog.e(`sharing "${path}": ${error}`)
    showQToast(failureText(error, '发布失败'))
  })
}

/** An iPhone can only share films of its album. */
async function share(path: string, url: string): Promise<void> {
  const isThere = deviceInfo().platform === 'android' || (await checkAlbumId(path))
  const shared = isThere ? path : await moveToAlbum(path, url)
  await shareVideo(shared)
}
