import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { deleteSelected } from '#app/pages/video_editor/editing/delete_selected.ts'
import { openSubtitleEditor } from '#app/pages/video_editor/editing/panels.ts'
import { clearSelection } from '#app/pages/video_editor/editing/selection.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { DeleteItem } from '#app/pages/video_editor/panel_parts/delete_item.tsx'
import { SecondItem } from '#app/pages/video_editor/panel_parts/second_item.tsx'
import { SheetRow } from '#app/pages/video_editor/panel_parts/sheet_row.tsx'
import { currentSubTitle } from '#app/pages/video_editor/project/timeline_lookups.ts'

/** For the selected subtitle. The one that is edited is the one under the playhead. */
export function TextEditorActionSheet() {
  const canEdit = useEditorView(
    'TextEditorActionSheet',
    ({ videoState, videoPageState }) =>
      currentSubTitle(videoState.projectWrapper, videoPageState.currentTime) !== undefined,
  )
  return (
    <SheetRow backIcon="third" onBack={clearSelection}>
      <SecondItem
        icon="video_editor_text_edit_white_normal_icon"
        disabledIcon="video_editor_edit_icon_disable"
        title="编辑"
        isEnabled={canEdit}
        onTap={edit}
      />
      <DeleteItem onTap={deleteSelected} />
    </SheetRow>
  )
}

function edit(): void {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditWordAdd, { lastfrom: 'edit' })
  openSubtitleEditor()
}
