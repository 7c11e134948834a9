/** Moves finished videos between the app's own files and the album. */

import { videoProjectChannelApi } from '#app/grpcx_init/vela_clients/channels.ts'
import * as QLog from '#app/utils/q_log.ts'

const tag = 'VideoProjectChannelApi'

/** Copies a video of the album to a file that the app can play, and resolves with its path. */
export async function loadMvToSandBox(mvId: string): Promise<string> {
  QLog.i(`load photo[${mvId}] from album...`, tag)
  const { path } = await videoProjectChannelApi.loadMvToSandBox({ mvId })
  QLog.i(`load file[${mvId}] from album complete, path: ${path}`, tag)
  return path
}

/** Moves a file into the album. It stays where it is if the result's status is false. */
export async function loadFileToAlbum(path: string) {
  QLog.i(`save file[${path}] to album...`, tag)
  const result = await videoProjectChannelApi.loadFileToAlbum({ path, deleteFile: true })
  const { status, albumId } = result
  QLog.i(`save file[${path}] to album complete, status: ${status}, albumId: ${albumId}`, tag)
  return result
}
