/*
 * Draws a button whose colour and idleness follow the number of undo snapshots in the editor's
 * state. While there are none, EditorIconButton ignores the press, so `undo` does not run.
 * Otherwise a press pauses the preview, logs the click and starts the rollback.
 */
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { pauseHere } from '#app/pages/video_editor/editing/preview_control.ts'
import { rollBackAction } from '#app/pages/video_editor/editing/roll_back.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { EditorIconButton } from '#app/pages/video_editor/editor_icon_button.tsx'
import styles from '#app/pages/video_editor/video_editor_page_action_row.module.css'
import { unawaited } from '#toolkit/unawaited.ts'

/** The undo button. */
export function VideoEditorPageCancelAction() {
  const canUndo = useEditorView(
    'VideoEditorPageCancelAction',
    ({ videoState }) => videoState.undoSnapshots.length > 0,
  )
  return (
    <div className={styles.undo}>
      <EditorIconButton
        icon={`preview_icon_cancel_${canUndo ? 'white' : 'black'}_m_normal@3x`}
        label="撤销"
        size={20}
        isIdle={!canUndo}
        onPressed={undo}
      />
    </div>
  )
}

function undo(): void {
  pauseHere()
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditBackBot)
  // The click handler returns nothing, so the promise is handed to `unawaited` instead of being
  // dropped.
  unawaited(rollBackAction(), 'undoing')
}
