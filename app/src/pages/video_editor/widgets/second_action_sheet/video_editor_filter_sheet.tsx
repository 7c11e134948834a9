/*
 * Offers two ways into panels, one for filters and one for video effects, in a row whose back
 * button leaves the tool. Tapping an item only opens its panel; the project is not changed here.
 * Only the effects item depends on there being room at the playhead.
 */
import { canAddAsset } from '#app/pages/video_editor/tool/timeline_lookups.ts'
import { openPanel } from '#app/pages/video_editor/widgets/panels.ts'
import { leaveTool } from '#app/pages/video_editor/widgets/second_action_sheet/leave_tool.ts'
import { SecondItem } from '#app/pages/video_editor/widgets/second_action_sheet/second_item.tsx'
import { SheetRow } from '#app/pages/video_editor/widgets/second_action_sheet/sheet_row.tsx'
import { useEditorView } from '#app/pages/video_editor/widgets/use_editor_view.ts'
import { BottomDialogType } from '#app/redux/state/editor_sheets.ts'

/** Looks for the clip under the playhead, and effects to add there. */
export function VideoEditorFilterSheet() {
  // Checked against the video effects alone, so subtitles at the same time take no room. Without a
  // project the answer is false.
  const hasRoom = useEditorView(
    'VideoEditorFilterSheet',
    ({ videoState: { projectWrapper: project }, videoPageState }) =>
      project !== undefined &&
      canAddAsset(project, videoPageState.currentTime, project.videoEffects),
  )
  return (
    <SheetRow backIcon="second" onBack={leaveTool}>
      <SecondItem
        icon="effects_icon_Filter_white_48px_normal@3x.webp"
        title="滤镜"
        onTap={() => openPanel(BottomDialogType.Filter)}
      />
      <SecondItem
        icon="video_effect_enable"
        disabledIcon="video_effect_disable"
        title="特效"
        isEnabled={hasRoom}
        onTap={() => openPanel(BottomDialogType.VideoEffect)}
      />
    </SheetRow>
  )
}
