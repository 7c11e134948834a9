/*
 * Draws a line whose height is worked out from the project, the selected key and the open action
 * sheet, since each of them is an input of staticVerLineHeight. Without a project the height is 0.
 */
import { staticVerLineHeight } from '#app/pages/video_editor/tool/timeline_geometry.ts'
import styles from '#app/pages/video_editor/widgets/content/video_editor_page_ver_line.module.css'
import { useEditorView } from '#app/pages/video_editor/widgets/use_editor_view.ts'

/** The playhead. */
export function VideoEditorPageVerLine() {
  const height = useEditorView(
    'VideoEditorPageVerLine',
    ({ videoState: { projectWrapper }, videoPageState: { selectedKey, showActionSheetType } }) =>
      projectWrapper ? staticVerLineHeight(projectWrapper, selectedKey, showActionSheetType) : 0,
  )
  return <div className={styles.line} style={{ height }} />
}
