/*
 * Sets three independent components side by side: the time, the playback buttons and the cancel
 * action. The row takes no props and hands none down, so each child has to get its editor state by
 * itself.
 */
import { VideoEditorPageCancelAction } from '#app/pages/video_editor/editing/video_editor_page_cancel_action.tsx'
import styles from '#app/pages/video_editor/video_editor_page_action_row.module.css'
import { VideoEditorPagePlayActions } from '#app/pages/video_editor/video_editor_page_play_actions.tsx'
import { VideoEditorPageTimeDisplay } from '#app/pages/video_editor/video_editor_page_time_display.tsx'

/** The row of buttons between the preview and the timeline. */
export function VideoEditorPageActionRow() {
  return (
    <div className={styles.row}>
      <VideoEditorPageTimeDisplay />
      <VideoEditorPagePlayActions />
      <VideoEditorPageCancelAction />
    </div>
  )
}
