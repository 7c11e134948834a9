/** What all imports have in common: the room that they need, and the files that they make. */

import { clearMadeFiles, keepMadeFiles } from '#app/pages/media/transcode/made_files.ts'
import * as QLog from '#app/utils/q_log.ts'

/** Before it begins, all goes that an app has left behind which the phone had ended. */
export async function importing(work: () => Promise<void>): Promise<void> {
  await clearLeftovers().catch((error) => QLog.e(`what was left cannot be deleted: ${error}`))
  await keepMadeFiles(work)
}

async function clearLeftovers(): Promise<void> {
  await clearMadeFiles()
  // Loaded now, since the picker must open without it.
  const { deleteAbandonedProjects } = await import(
    '#app/pages/video_editor/editing/video_editor_db_utils.ts'
  )
  await deleteAbandonedProjects()
}
