/** Runs an import, after clearing up the files of earlier ones. */

import { clearMadeFiles, keepMadeFiles } from '#app/pages/media/transcode/made_files.ts'
import * as QLog from '#app/utils/q_log.ts'

/** Runs `work`. Before that it deletes files that were left when the phone ended the app. */
export async function importing(work: () => Promise<void>): Promise<void> {
  await clearLeftovers().catch((error) => QLog.e(`what was left cannot be deleted: ${error}`))
  await keepMadeFiles(work)
}

async function clearLeftovers(): Promise<void> {
  await clearMadeFiles()
  // Loaded here, so that the picker opens without the editor's code.
  const { deleteAbandonedProjects } = await import(
    '#app/pages/video_editor/editing/video_editor_db_utils.ts'
  )
  await deleteAbandonedProjects()
}
