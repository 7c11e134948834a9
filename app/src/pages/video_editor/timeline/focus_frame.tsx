/*
 * Outlines the clip at the current time by writing to the DOM element directly from the editor's
 * state, without rendering the component again.
 */
import { useLiveElement } from '#app/pages/video_editor/editing/use_live_element.ts'
import { getCurrentTrackAndIndex } from '#app/pages/video_editor/project/timeline_lookups.ts'
import { userRangeOf } from '#app/pages/video_editor/project/video_editor_time.ts'
import styles from '#app/pages/video_editor/timeline/focus_frame.module.css'
import { gapsOfClip, placed } from '#app/pages/video_editor/timeline/place.ts'

/** The outline of the clip under the playhead, while no clip is selected. */
export function FocusFrame() {
  const frame = useLiveElement<HTMLDivElement>((element, { videoState, videoPageState }) => {
    const { projectWrapper: project } = videoState
    const { clip, index } = getCurrentTrackAndIndex(project, videoPageState.currentTime)
    // Set before the return below, so that the outline also disappears when there is no clip.
    element.hidden = !clip
    if (!clip || !project) return
    const { start, duration } = userRangeOf(clip, project)
    const place = { start, duration, ...gapsOfClip(index, project.trackAssets.length) }
    // Only these two styles are copied. The middle one of three clips, from second 3 and 2 s long,
    // gets `calc(3% + 2.5px)` and `max(0px, 2% - 5px)`.
    const { left, width } = placed(place).style
    Object.assign(element.style, { left, width })
  })
  return <div ref={frame} className={styles.frame} />
}
