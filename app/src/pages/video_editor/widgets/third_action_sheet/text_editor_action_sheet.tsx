/*
 * Offers to edit or delete a subtitle, and the two items find their subtitle in different ways.
 * Deleting goes by the selected key, editing by the playhead's time. The back button only clears
 * the selection.
 */
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { clearSelection } from '#app/pages/video_editor/tool/selection.ts'
import { currentSubTitle } from '#app/pages/video_editor/tool/timeline_lookups.ts'
import { openSubtitleEditor } from '#app/pages/video_editor/widgets/panels.ts'
import { SecondItem } from '#app/pages/video_editor/widgets/second_action_sheet/second_item.tsx'
import { SheetRow } from '#app/pages/video_editor/widgets/second_action_sheet/sheet_row.tsx'
import { DeleteItem } from '#app/pages/video_editor/widgets/third_action_sheet/delete_item.tsx'
import { deleteSelected } from '#app/pages/video_editor/widgets/third_action_sheet/delete_selected.ts'
import { useEditorView } from '#app/pages/video_editor/widgets/use_editor_view.ts'

/** For the selected subtitle. The one that is edited is the one under the playhead. */
export function TextEditorActionSheet() {
  // Does the same lookup as openSubtitleEditor, so the item is enabled only where the editor has
  // something to show. With the playhead at 5 s and the only subtitle from 2 s to 4 s, editing is
  // off, though deleting still works on the selection.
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

/**
 * Logs the same event as adding a subtitle does; only lastfrom, here edit instead of add, tells
 * them apart.
 */
function edit(): void {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditWordAdd, { lastfrom: 'edit' })
  openSubtitleEditor()
}
