/*
 * Places a frame over the clip at the playhead by writing styles directly to the element, without
 * a React render. The clip's range in user time and the gaps for its index go through placed,
 * which yields left and width.
 */
import { getCurrentTrackAndIndex } from '#app/pages/video_editor/tool/timeline_lookups.ts'
import { userRangeOf } from '#app/pages/video_editor/tool/video_editor_time.ts'
import { gapsOfClip, placed } from '#app/pages/video_editor/track/place.ts'
import styles from '#app/pages/video_editor/widgets/content/focus_frame.module.css'
import { useLiveElement } from '#app/pages/video_editor/widgets/use_live_element.ts'

/** Around the clip under the playhead, while no clip is selected. */
export function FocusFrame() {
  const follow = useLiveElement<HTMLDivElement>((element, { videoState, videoPageState }) => {
    const { projectWrapper: project } = videoState
    const { clip, index } = getCurrentTrackAndIndex(project, videoPageState.currentTime)
    // Set before the early return, so the frame of an earlier clip does not stay visible when
    // there is none now.
    element.hidden = !clip
    if (!clip || !project) return
    const { start, duration } = userRangeOf(clip, project)
    const place = { start, duration, ...gapsOfClip(index, project.trackAssets.length) }
    const { left, width } = placed(place).style
    Object.assign(element.style, { left, width })
  })
  return <div ref={follow} className={styles.frame} />
}
