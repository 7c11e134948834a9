/*
 * Renders the playhead as a range input, which brings keyboard control and a spoken position with
 * it. Data runs both ways: the current time is written into the input, and the user's input makes
 * the scroller jump.
 */
import type { TimelineScroller } from '#app/pages/media/timeline_scroller.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { useLiveElement } from '#app/pages/video_editor/editing/use_live_element.ts'
import { oneFrameTime, timeFormatter } from '#app/pages/video_editor/project/video_editor_time.ts'
import { staticVerLineHeight } from '#app/pages/video_editor/timeline/timeline_geometry.ts'
import styles from '#app/pages/video_editor/timeline/video_editor_page_ver_line.module.css'

/** The playhead. Fingers scroll the timeline below it; arrow keys move it frame by frame. */
export function VideoEditorPageVerLine({ scroller }: { readonly scroller: TimelineScroller }) {
  const { height, length } = useEditorView(
    'VideoEditorPageVerLine',
    ({ videoState: { projectWrapper: project }, videoPageState }) => {
      const { selectedKey, showActionSheetType } = videoPageState
      return {
        height: project ? staticVerLineHeight(project, selectedKey, showActionSheetType) : 0,
        length: project?.duration ?? 0,
      }
    },
  )
  // The input is uncontrolled, so its value is written here without rendering. Setting it from
  // code fires no input event, hence the playback does not lead back into a jump.
  const playhead = useLiveElement<HTMLInputElement>((element, { videoPageState }) => {
    const { start } = videoPageState.currentTime
    element.value = String(start)
    // The range input may round its value to a whole frame step, so the spoken text is made from
    // the time itself.
    element.ariaValueText = timeFormatter(start)
  })
  return (
    <input
      type="range"
      className={styles.line}
      style={{ height }}
      aria-label="播放位置"
      min={0}
      max={length}
      step={oneFrameTime}
      defaultValue={0}
      ref={playhead}
      onInput={({ currentTarget }) => scroller.jumpTo(currentTarget.valueAsNumber)}
    />
  )
}
