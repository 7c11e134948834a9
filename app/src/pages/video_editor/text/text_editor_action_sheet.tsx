import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { clearSelection } from '#app/pages/video_editor/editing/selection.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { DeleteItem } from '#app/pages/video_editor/panels/delete_item.tsx'
import { deleteSelected } from '#app/pages/video_editor/panels/delete_selected.ts'
import { openSubtitleEditor } from '#app/pages/video_editor/panels/panels.ts'
import { SecondItem } from '#app/pages/video_editor/panels/second_item.tsx'
import { SheetRow } from '#app/pages/video_editor/panels/sheet_row.tsx'
import { currentSubTitle } from '#app/pages/video_editor/timeline/timeline_lookups.ts'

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
