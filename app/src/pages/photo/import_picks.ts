/** Makes files of the picks for an import, after clearing up those of earlier ones. */

import type { CropInfo } from '#app/pages/media/crop/crop_info.ts'
import { clearMadeFiles, holdMadeFiles } from '#app/pages/media/transcode/made_files.ts'
import { transCodeWithDialogs } from '#app/pages/media/transcode/trans_code_widget.ts'
import type { PhotoPickBloc } from '#app/pages/photo/photo_pick_bloc.ts'
import type { PhotoItem } from '#app/pages/photo/picked/picked_items.ts'
import { renewPicks } from '#app/pages/photo/renew_picks.ts'
import * as QLog from '#app/utils/q_log.ts'
import type { TransCodeType } from '#proto/gen/transcode_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

interface ImportSettings {
  readonly type: TransCodeType
  /** Whether the user may go on without the items that have failed. */
  readonly takesRest?: boolean
  readonly cropOf: (item: PhotoItem, place: number) => CropInfo
  /** Takes over the crops and the files made for them. Later imports delete what it leaves. */
  readonly use: (crops: readonly CropInfo[], made: readonly CropInfo[]) => Promise<void>
}

/** Does nothing if the user cancels, or leaves the picker. The picks stay for another try. */
export async function importPicks(
  bloc: PhotoPickBloc,
  { type, takesRest = false, cropOf, use }: ImportSettings,
): Promise<void> {
  const { picked } = bloc
  const items = picked.kept
  const held = clearLeftovers()
    .catch((error) => QLog.e(`what was left cannot be deleted: ${error}`))
    .then(holdMadeFiles)
  const crops = Promise.all([renewPicks(picked), held]).then(() => picked.kept.map(cropOf))
  try {
    const result = await transCodeWithDialogs(crops, {
      type,
      takesRest,
      onError: (failures) => bloc.markFailures(items, failures),
    })
    // A link may have opened another page meanwhile.
    if (result.state !== 'success' || !bloc.isInFront()) return
    await use(await crops, result.transCodeInfoList)
  } finally {
    unawaited(
      held.then((release) => release()),
      'releasing the files of an import',
    )
  }
}

/** Deletes files that were left when the phone ended the app. */
async function clearLeftovers(): Promise<void> {
  // Loaded here, so that the picker opens without the editor's code.
  const editor = import('#app/pages/video_editor/editing/video_editor_db_utils.ts')
  await Promise.all([
    clearMadeFiles(),
    editor.then(({ deleteAbandonedProjects }) => deleteAbandonedProjects()),
  ])
}
