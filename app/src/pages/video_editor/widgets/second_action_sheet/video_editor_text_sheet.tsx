import { leaveTool } from '#app/pages/video_editor/widgets/second_action_sheet/leave_tool.ts'
import { SecondItem } from '#app/pages/video_editor/widgets/second_action_sheet/second_item.tsx'
import { SheetRow } from '#app/pages/video_editor/widgets/second_action_sheet/sheet_row.tsx'

/** Subtitles to add at the playhead. */
export const VideoEditorTextSheet = () => (
  <SheetRow backIcon="second" onBack={leaveTool}>
    <SecondItem
      icon="video_editor_text_sticker_add_white_normal_icon"
      disabledIcon="video_editor_text_sticker_add_white_normal_icon_disable"
      title="添加字幕"
      isEnabled={false}
      onTap={() => {}}
    />
  </SheetRow>
)
