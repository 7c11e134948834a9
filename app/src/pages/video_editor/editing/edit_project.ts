/** Edits for panels. They need not be awaited: the user is told of failures. */

import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import {
  type Change,
  changeProject,
  type EditOptions,
} from '#app/pages/video_editor/editing/edit_queue.ts'
import { failureText } from '#app/utils/failure_text.ts'
import * as QLog from '#app/utils/q_log.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** See `changeProject`. */
export const editProject = (change: Change<VideoProjectWrapper>, options?: EditOptions): void =>
  tellFailure(changeProject(change, options))

export const tellFailure = (edit: Promise<unknown>): void => void succeeds(edit)

/** Resolves with false if the edit fails, after telling the user. */
export async function succeeds(edit: Promise<unknown>): Promise<boolean> {
  try {
    await edit
    return true
  } catch (error) {
    QLog.e(`an edit has failed: ${error}`, 'video_editor_page')
    showQToast(failureText(error, '操作失败，请重试'))
    return false
  }
}
