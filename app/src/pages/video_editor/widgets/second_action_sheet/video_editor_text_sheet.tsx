/*
 * Offers one item that adds a subtitle at the playhead and then opens the editor for its text. The
 * item is enabled by the state at the last render, while the edit runs later, after the preview
 * has been paused and through changeProject. The result is therefore looked up in the store before
 * anything is selected or opened. A failure on the way goes to tellFailure.
 */
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { findById } from '#app/pages/video_editor/models/project_element.ts'
import { tellFailure } from '#app/pages/video_editor/tool/edit_project.ts'
import { changeProject } from '#app/pages/video_editor/tool/edit_queue.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/tool/editor_store.ts'
import { pauseVideoIfNeed } from '#app/pages/video_editor/tool/preview_control.ts'
import { selectElement } from '#app/pages/video_editor/tool/selection.ts'
import { canAddAsset } from '#app/pages/video_editor/tool/timeline_lookups.ts'
import { addSubtitle } from '#app/pages/video_editor/utils/edits/add_subtitle.ts'
import { restoreSubtitles } from '#app/pages/video_editor/utils/edits/change_subtitle.ts'
import { openSubtitleEditor } from '#app/pages/video_editor/widgets/panels.ts'
import { leaveTool } from '#app/pages/video_editor/widgets/second_action_sheet/leave_tool.ts'
import { SecondItem } from '#app/pages/video_editor/widgets/second_action_sheet/second_item.tsx'
import { SheetRow } from '#app/pages/video_editor/widgets/second_action_sheet/sheet_row.tsx'
import { useEditorView } from '#app/pages/video_editor/widgets/use_editor_view.ts'
import { keyByType, VideoEditorTrackType } from '#app/redux/state/track_display_key.ts'
import { VideoEditorActionType } from '#app/redux/state/video_editor_state.ts'
import { getRandomID } from '#packages/bq_video_render/index.ts'
import { phoneScreen } from '#toolkit/screen.ts'

/** Subtitles to add at the playhead. */
export function VideoEditorTextSheet() {
  // Only other subtitles count for the room, and without a project there is none.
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
        onTap={() => tellFailure(writeSubtitle())}
      />
    </SheetRow>
  )
}

/**
 * The subtitle has to be in the project before its editor opens, because openSubtitleEditor looks
 * for a subtitle under the playhead, and where it finds none it shows nothing and logs an
 * exception.
 */
async function writeSubtitle(): Promise<void> {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditWordAdd, { lastfrom: 'add' })
  await pauseVideoIfNeed()
  // Read after the pause, since the time can go on while the video still plays; a time taken
  // before it could lie behind the playhead. A project without a scale type is treated as
  // vertical.
  const { currentTime, scaleType = PhotoGenerateScaleType.VERTICAL_SCALE } = videoEditorPageState()
  const screenWidth = phoneScreen.value.width
  // Chosen before the edit, so that the lookup below can tell whether this very subtitle was
  // added.
  const id = getRandomID()
  const visit = Symbol('a new subtitle')
  await changeProject(
    (project) => addSubtitle(project, id, currentTime, { scaleType, screenWidth }),
    {
      undoType: VideoEditorActionType.add,
      takeBack: restoreSubtitles,
      visit,
    },
  )
  // A second tap finds no more room.
  if (!findById(videoEditorPageProjectWrapper()?.subtitleAssets ?? [], id)) return
  // The store selects by a key made of the track type and the id, not by the bare id.
  selectElement(keyByType(VideoEditorTrackType.SubTitle, id))
  openSubtitleEditor(visit)
}
