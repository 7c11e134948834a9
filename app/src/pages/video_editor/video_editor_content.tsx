/*
 * Puts the parts of the editor one below the other: preview, actions, timeline, navigation and the
 * host for panels. It passes nothing to them and takes no props; whether it shows anything depends
 * on the open project in the store alone.
 */
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { VideoEditorPanelHost } from '#app/pages/video_editor/panels/video_editor_panel_host.tsx'
import { VideoEditorPageTrackArea } from '#app/pages/video_editor/timeline/video_editor_page_track_area.tsx'
import { VideoEditorPageTrackIndicatorLine } from '#app/pages/video_editor/timeline/video_editor_page_track_indicator_line.tsx'
import styles from '#app/pages/video_editor/video_editor_content.module.css'
import { VideoEditorPageActionRow } from '#app/pages/video_editor/video_editor_page_action_row.tsx'
import { VideoEditorPageBottomActions } from '#app/pages/video_editor/video_editor_page_bottom_actions.tsx'
import { VideoEditorPageNavigation } from '#app/pages/video_editor/video_editor_page_navigation.tsx'
import { VideoEditorPagePreview } from '#app/pages/video_editor/video_editor_page_preview.tsx'

/** The editor without the phone's status bar. It is empty until a project is open. */
export function VideoEditorContent() {
  // Selects a yes or no and not the project, so the result stays the same when an edit replaces
  // the project with a changed one.
  const isOpen = useEditorView(
    'VideoEditorPageProjectChecker',
    ({ videoState }) => videoState.projectWrapper !== undefined,
  )
  // Returns after the hook, which has to run on every render.
  if (!isOpen) return null
  return (
    <div className={styles.content}>
      <VideoEditorPagePreview />
      <VideoEditorPageActionRow />
      <VideoEditorPageTrackIndicatorLine />
      <VideoEditorPageTrackArea />
      <VideoEditorPageNavigation />
      <VideoEditorPageBottomActions />
      <VideoEditorPanelHost />
    </div>
  )
}
