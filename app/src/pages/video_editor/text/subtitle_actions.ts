/** Edits of subtitles. They are not sent to the engine, since the app itself draws subtitles. */

import { addProduceExceptionLog } from '#app/logger/produce_report/produce_report_util.ts'
import { editProject, succeeds } from '#app/pages/video_editor/editing/edit_project.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import {
  closeSubtitleEditor,
  openSubtitleEditor,
  writtenSubtitle,
} from '#app/pages/video_editor/editing/panels.ts'
import { pauseHere, seekToTime } from '#app/pages/video_editor/editing/preview_control.ts'
import { clearSelection, selectElement } from '#app/pages/video_editor/editing/selection.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import {
  applySubtitleStyle,
  changeSubtitle,
} from '#app/pages/video_editor/project/edits/change_subtitle.ts'
import { deleteElement } from '#app/pages/video_editor/project/edits/delete_element.ts'
import { kJustInside } from '#app/pages/video_editor/project/playhead.ts'
import { findById } from '#app/pages/video_editor/project/project_element.ts'
import type { StickerEdit } from '#app/pages/video_editor/project/stickers/sticker_edits.ts'
import { hasWords } from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import { currentSubTitle } from '#app/pages/video_editor/project/timeline_lookups.ts'
import {
  keyByType,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import { userRangeOf } from '#app/pages/video_editor/project/video_editor_time.ts'
import { userTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/**
 * Selects a subtitle, opens the panel for its text, and moves the playhead to it if necessary. With
 * the `visit` in which the subtitle was added, adding and writing are undone together.
 */
export function writeSubtitle(
  id: bigint,
  visit = Symbol('a visit to the text of a subtitle'),
): void {
  pauseHere()
  const project = videoEditorPageProjectWrapper()
  const subtitle = findById(project?.subtitleAssets ?? [], id)
  if (!project || !subtitle) {
    addProduceExceptionLog(
      'video_editor_page',
      'textActionDialog',
      'showText but can not find model',
    )
    return
  }
  if (currentSubTitle(project, videoEditorPageState().currentTime) !== subtitle) {
    // Where two subtitles touch, the first one is shown.
    seekToTime(userTimeRange(userRangeOf(subtitle, project).start + kJustInside, 0))
  }
  selectElement(keyByType(VideoEditorTrackType.SubTitle, id))
  openSubtitleEditor({ id, visit })
}

interface SubtitleEditOptions {
  /** Applies the style of this subtitle to all. */
  readonly isForAll?: boolean
  readonly visit?: symbol | undefined
}

/** Resolves when the edit has ended. The user has then been told if it has failed. */
export const editSubtitle = (
  id: bigint,
  edit: StickerEdit,
  { isForAll = false, visit }: SubtitleEditOptions = {},
): Promise<boolean> => {
  const change = (project: VideoProjectWrapper) => {
    const written = changeSubtitle(project, id, edit)
    return isForAll ? applySubtitleStyle(written, id) : written
  }
  return succeeds(changeProject(change, { name: 'changeSubtitle', visit, isPreviewed: false }))
}

/**
 * Closes the panel for the text. A subtitle without text is deleted, since its placeholder is not
 * part of the film.
 */
export function leaveSubtitle(): void {
  closeSubtitleEditor()
  const { id, visit } = writtenSubtitle.value ?? {}
  if (!id) return
  const dropWordless = (project: VideoProjectWrapper) => {
    const subtitle = findById(project.subtitleAssets, id)
    return subtitle && !hasWords(subtitle) ? deleteElement(project, id) : project
  }
  editProject(dropWordless, {
    name: 'leaveSubtitle',
    undoType: VideoEditorActionType.delete,
    visit,
    isPreviewed: false,
  })
}

/** Deletes a subtitle, and closes its panel and its sheets. */
export function removeSubtitle(id: bigint): void {
  closeSubtitleEditor()
  clearSelection()
  editProject((project) => deleteElement(project, id), {
    name: 'deleteElement',
    undoType: VideoEditorActionType.delete,
    isPreviewed: false,
  })
}
