/*
 * Shows the button that adds a subtitle at the playhead, and carries out the adding. A tap pauses
 * the video, queues the edit, and opens the new subtitle for writing once the edit is done and the
 * subtitle is found in the project.
 */
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { succeeds } from '#app/pages/video_editor/editing/edit_project.ts'
import { changeProject } from '#app/pages/video_editor/editing/edit_queue.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { leaveTool } from '#app/pages/video_editor/editing/leave_tool.ts'
import { pauseHere } from '#app/pages/video_editor/editing/preview_control.ts'
import { VideoEditorActionType } from '#app/pages/video_editor/editing/state/video_editor_state.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { SecondItem } from '#app/pages/video_editor/panel_parts/second_item.tsx'
import { SheetRow } from '#app/pages/video_editor/panel_parts/sheet_row.tsx'
import { addSubtitle } from '#app/pages/video_editor/project/edits/add_subtitle.ts'
import { findById } from '#app/pages/video_editor/project/project_element.ts'
import { canAddAsset } from '#app/pages/video_editor/project/timeline_lookups.ts'
import { writeSubtitle } from '#app/pages/video_editor/text/subtitle_actions.ts'
import { getRandomID } from '#packages/bq_video_render/index.ts'
import { phoneScreen, upright } from '#toolkit/screen.ts'

/** The sheet to add subtitles at the playhead. */
export function VideoEditorTextSheet() {
  // Follows the playhead, so the button is disabled wherever no further subtitle fits. Without a
  // project there is no room either.
  const hasRoom = useEditorView(
    'VideoEditorTextSheet',
    ({ videoState: { projectWrapper: project }, videoPageState }) =>
      project !== undefined &&
      canAddAsset(project, videoPageState.currentTime, project.subtitleAssets),
  )
  return (
    <SheetRow backIcon="second" onBack={leaveTool}>
      <SecondItem
        icon="video_editor_text_sticker_add_white_normal_icon"
        disabledIcon="video_editor_text_sticker_add_white_normal_icon_disable"
        title="添加字幕"
        isEnabled={hasRoom}
        onTap={() => succeeds(addAndWrite())}
      />
    </SheetRow>
  )
}

async function addAndWrite(): Promise<void> {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditWordAdd, { lastfrom: 'add' })
  pauseHere()
  // Read after the pause, so that the subtitle goes where the video has stopped.
  const { currentTime, scaleType = PhotoGenerateScaleType.VERTICAL_SCALE } = videoEditorPageState()
  const { width: screenWidth } = upright(phoneScreen.value)
  // The id is chosen before the edit, because it is what finds the subtitle again afterwards.
  const id = getRandomID()
  // A symbol equals no other, so it marks this one visit to the panel. It goes with the adding and
  // on to the writing, as the text panel passes the visit it was opened with along with its own
  // edits.
  const visit = Symbol('a new subtitle')
  await changeProject(
    (project) => addSubtitle(project, id, currentTime, { scaleType, screenWidth }),
    { name: 'addSubtitle', undoType: VideoEditorActionType.add, visit },
  )
  // The edits before this one may have taken the room.
  const isAdded = findById(videoEditorPageProjectWrapper()?.subtitleAssets ?? [], id) !== undefined
  // Without this check the panel would be opened for an id that the project does not contain.
  if (isAdded) writeSubtitle(id, visit)
}
