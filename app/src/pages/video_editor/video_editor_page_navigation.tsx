/*
 * Renders the bar's buttons and carries out two of their actions, changing the format and starting
 * the export. Both handlers read the store at the moment of the tap, while the component
 * subscribes to the format only to choose the icon. A flag in the module limits how often the
 * format may change.
 */
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { tellFailure } from '#app/pages/video_editor/editing/edit_project.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { exitPreview } from '#app/pages/video_editor/editing/leave_editor.ts'
import { playOrPauseVideo, updatePreview } from '#app/pages/video_editor/editing/preview_control.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { EditorIconButton } from '#app/pages/video_editor/editor_icon_button.tsx'
import { tryExport } from '#app/pages/video_editor/export/export_gate.ts'
import styles from '#app/pages/video_editor/video_editor_page_navigation.module.css'
import { unawaited } from '#toolkit/unawaited.ts'

const { LANDSCAPE_SCALE, VERTICAL_SCALE } = PhotoGenerateScaleType

/** The bar over the preview: leaves the editor, changes the format of the video, exports. */
export function VideoEditorPageNavigation() {
  const scaleType = useEditorView(
    'VideoEditorPageNavigation',
    ({ videoPageState }) => videoPageState.scaleType,
  )
  // Every format other than the vertical one, an unset one included, gets the 16_9 icon.
  const shape = scaleType === VERTICAL_SCALE ? '9_16' : '16_9'
  return (
    <div className={styles.bar}>
      <EditorIconButton
        icon="top_icon_close_white_l_normal@3x"
        label="关闭"
        size={24}
        onPressed={exitPreview}
      />
      <div className={styles.right}>
        <EditorIconButton
          icon={`top_icon_ResolutionType${shape}_white_l_normal@3x`}
          label="画面比例"
          size={24}
          onPressed={changeShape}
        />
        <button type="button" className={styles.export} onClick={startExport}>
          <span>导出</span>
        </button>
      </div>
    </div>
  )
}

/** Milliseconds between two changes of the format. */
const kShapeRestTime = 2000
/**
 * Kept in the module, not in component state, so unmounting the bar neither resets it nor stops
 * the running timer.
 */
let isShapeResting = false

/**
 * Changes the format. Creating a preview takes long, so changes are limited, also across projects.
 */
function changeShape(): void {
  // A refused tap returns before the timer is set and so does not prolong the rest: after a change
  // at 0 ms, a tap at 1500 ms is refused and one at 2100 ms goes through.
  if (isShapeResting) {
    showQToast('切换太频繁了')
    return
  }
  // Set before any work begins, and released by time alone, whether or not updatePreview has
  // finished or failed by then.
  isShapeResting = true
  setTimeout(() => {
    isShapeResting = false
  }, kShapeRestTime)
  playOrPauseVideo(false)
  const { scaleType } = videoEditorPageState()
  // Only landscape turns into vertical. Any other value, also an unset one, turns into landscape.
  const next = scaleType === LANDSCAPE_SCALE ? VERTICAL_SCALE : LANDSCAPE_SCALE
  tellFailure(updatePreview(next))
}

function startExport(): void {
  const { scaleType, selectedMusic } = videoEditorPageState()
  const hasSubtitles = Boolean(videoEditorPageProjectWrapper()?.subtitleAssets.length)
  // Spreading false adds nothing, so a field is present only if its condition holds. A landscape
  // project with subtitles but no music logs size_type '16:9' and is_word '1', without music_id.
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditDone, {
    ...(scaleType === LANDSCAPE_SCALE && { size_type: '16:9' }),
    ...(scaleType === VERTICAL_SCALE && { size_type: '9:16' }),
    ...(selectedMusic && { music_id: selectedMusic.id }),
    ...(hasSubtitles && { is_word: '1' }),
  })
  unawaited(tryExport(), 'exporting')
}
