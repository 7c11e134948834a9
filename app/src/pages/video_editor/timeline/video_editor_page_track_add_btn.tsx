import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { EditorIconButton } from '#app/pages/video_editor/editor_icon_button.tsx'
import { getCurrentVideoTrack } from '#app/pages/video_editor/timeline/timeline_lookups.ts'
import styles from '#app/pages/video_editor/timeline/video_editor_page_track_add_btn.module.css'
import { openClipPicker } from '#app/routers/video_editor_pages.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Adds clips. Panels need its place. */
export function VideoEditorPageTrackAddBtn() {
  const isShown = useEditorView(
    'VideoEditorPageTrackAddBtn',
    ({ videoPageState: { showDialogType, showEditorText } }) =>
      showDialogType === BottomDialogType.None && !showEditorText,
  )
  if (!isShown) return null
  return (
    <div className={styles.place}>
      <EditorIconButton
        icon="material_icon_add_white_m_normal@3x"
        label="添加片段"
        size={32}
        onPressed={pickClips}
      />
    </div>
  )
}

function pickClips(): void {
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditAdd)
  const { index } = getCurrentVideoTrack(videoEditorPageProjectWrapper(), videoEditorPageState())
  unawaited(openClipPicker(index), 'picking clips')
}
