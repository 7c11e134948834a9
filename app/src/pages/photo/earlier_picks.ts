/*
 * Loads the files of an earlier result side by side, then adds them in their old order with their
 * original crops.
 */
import { fileOf } from '#app/pages/photo/local_file.ts'
import type { PhotoPickBloc } from '#app/pages/photo/photo_pick_bloc.ts'
import * as QLog from '#app/utils/q_log.ts'

/** Restores the picks with which the picker was opened, except those that have been deleted. */
export async function addEarlierPicks(bloc: PhotoPickBloc): Promise<void> {
  const { pickedResult = [], cropInfoDataList = [] } = bloc.settings.pickModel ?? {}
  // Media and crops belong together by position, so lists of unequal length restore nothing.
  if (pickedResult.length !== cropInfoDataList.length) return
  await bloc.inTurn(async () => {
    // A failed file becomes undefined but keeps its place, so later crops still match.
    const known = await Promise.all(
      pickedResult.map((media) =>
        fileOf(media).catch((error) => {
          QLog.w(`an earlier pick is gone: ${error}`, 'PhotoPick')
        }),
      ),
    )
    for (const [index, file] of known.entries()) {
      if (file) bloc.add({ ...file, cropInfo: cropInfoDataList[index]?.cropInfoOrigin })
    }
  })
}
