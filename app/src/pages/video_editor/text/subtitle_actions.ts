/** The subtitles of the open project. The engine is not told: the app shows them itself. */

import { tellFailure } from '#app/pages/video_editor/editing/edit_project.ts'
import { changeProject, type EditOptions } from '#app/pages/video_editor/editing/edit_queue.ts'
import { clearSelection } from '#app/pages/video_editor/editing/selection.ts'
import { updateEditorShowText } from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import {
  applySubtitleStyle,
  changeSubtitle,
} from '#app/pages/video_editor/project/edits/change_subtitle.ts'
import { deleteElement } from '#app/pages/video_editor/project/edits/delete_element.ts'
import type { StickerEdit } from '#app/pages/video_editor/text/sticker_edits.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

interface SubtitleEditOptions {
  /** Gives all subtitles the letters of this one. */
  readonly isForAll?: boolean
  readonly visit?: symbol
}

/** Fails after the user has been told, so that a view can show the old state again. */
export const editSubtitle = (
  id: bigint,
  edit: StickerEdit,
  { isForAll = false, visit }: SubtitleEditOptions = {},
): Promise<void> =>
  edited(
    (project) => {
      const written = changeSubtitle(project, id, edit)
      return isForAll ? applySubtitleStyle(written, id) : written
    },
    { visit },
  )

/** With all that is open for it. */
export function removeSubtitle(id: bigint): void {
  updateEditorShowText(false)
  clearSelection()
  unawaited(
    edited((project) => deleteElement(project, id), {
      undoType: VideoEditorActionType.delete,
    }),
    'deleting a subtitle',
  )
}

function edited(
  change: (project: VideoProjectWrapper) => VideoProjectWrapper,
  options: EditOptions = {},
): Promise<void> {
  const edit = changeProject(change, { ...options, isPreviewed: false })
  tellFailure(edit)
  return edit
}
