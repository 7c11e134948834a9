/*
 * Draws a thin bar for the length of the project, filled up to the current time, with a mark at
 * the start of each clip but the first. The marks are rendered by React, while the filled part is
 * scaled directly on its element as the state changes.
 */
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { useLiveElement } from '#app/pages/video_editor/editing/use_live_element.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import {
  totalDurationInUserTime,
  userRangeOf,
} from '#app/pages/video_editor/project/video_editor_time.ts'
import styles from '#app/pages/video_editor/timeline/video_editor_page_track_indicator_line.module.css'

/** A progress bar of the whole project, with marks between the clips. */
export function VideoEditorPageTrackIndicatorLine() {
  const project = useEditorView(
    'VideoEditorPageTrackIndicatorLine',
    ({ videoState }) => videoState.projectWrapper,
  )
  // Never zero, because both the fill and the marks divide by it. With a length of 20, a time of 5
  // scales the fill to 0.25, and a clip that starts at 5 gets its mark at 25%.
  const length = project ? Math.max(totalDurationInUserTime(project).duration, 0.01) : 1
  const played = useLiveElement<HTMLDivElement>((element, { videoPageState }) => {
    element.style.transform = `scaleX(${videoPageState.currentTime.start / length})`
  })
  return (
    <div className={styles.line}>
      <div className={styles.played} ref={played} />
      {project?.trackAssets.slice(1).map((clip) => (
        <span
          key={String(assetIdOf(clip))}
          className={styles.cut}
          style={{ left: `${(100 * userRangeOf(clip, project).start) / length}%` }}
        />
      ))}
    </div>
  )
}
