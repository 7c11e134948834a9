/** Shares a finished video with the phone's other apps. */

import { moveToAlbum, pathInAlbum } from '#app/cache/own_films.ts'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { checkAlbumPermission } from '#app/service/account/permission_dialog_util.ts'
import { failureText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import { shareVideo } from '#packages/plumo_share/index.ts'
import { deviceInfo } from '#platform/device_info.ts'

/**
 * Takes the path of a film, or its id in the album. Returns at once; a toast tells the user of a
 * failure. An iPhone records the film under the key.
 */
export function startToShare(pathOrId: string, key: string): void {
  share(pathOrId, key).catch((error) => {
    QLog.e(`sharing "${pathOrId}": ${error}`)
    showQToast(failureText(error, '发布失败'))
  })
}

/** Android shares files; an iPhone only films of its album, by their ids there. */
async function share(pathOrId: string, key: string): Promise<void> {
  const isId = !pathOrId.startsWith('/')
  if (deviceInfo().platform === 'ios') {
    await shareVideo(isId ? pathOrId : await moveToAlbum(pathOrId, key))
  } else if (!isId || (await checkAlbumPermission())) {
    await shareVideo(await pathInAlbum(pathOrId))
  }
}
