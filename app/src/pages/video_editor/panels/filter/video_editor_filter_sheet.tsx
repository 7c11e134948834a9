/*
 * Shows two entries, one that opens the filter panel and one that opens the effect panel, and
 * leaves the tool on the way back.
 */
import { leaveTool } from '#app/pages/video_editor/editing/leave_tool.ts'
import { openPanel } from '#app/pages/video_editor/editing/panels.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { SecondItem } from '#app/pages/video_editor/panel_parts/second_item.tsx'
import { SheetRow } from '#app/pages/video_editor/panel_parts/sheet_row.tsx'
import { canAddAsset } from '#app/pages/video_editor/project/timeline_lookups.ts'

/** The sheet with filters for the clip under the playhead, and effects to add there. */
export function VideoEditorFilterSheet() {
  // Only the effect entry depends on this: it is disabled without a project, or when canAddAsset
  // finds no place among the video effects at the current time. The filter entry stays enabled,
  // since a filter belongs to a clip and takes no place of its own.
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
