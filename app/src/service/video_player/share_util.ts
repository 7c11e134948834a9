/** Shares a finished video with the phone's other apps. */

import { moveToAlbum } from '#app/cache/own_films.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { failureText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import { shareVideo } from '#packages/plumo_share/index.ts'
import { deviceInfo } from '#platform/device_info.ts'

/**
 * Takes the path of a film, or its id in the album. Returns at once; a toast tells the user of a
 * failure. `url` is that of the video.
 */
export function startToShare(pathOrId: string, url: string): void {
  share(pathOrId, url).catch((error) => {
    QLog.e(`sharing "${pathOrId}": ${error}`)
    showQToast(failureText(error, '发布失败'))
  })
}

/** An iPhone can only share films of its album, by their ids there. */
async function share(pathOrId: string, url: string): Promise<void> {
  const isReady = deviceInfo().platform === 'android' || !pathOrId.startsWith('/')
  await shareVideo(isReady ? pathOrId : await moveToAlbum(pathOrId, url))
}
