import { getCurrentTrackAndIndex } from '#app/pages/video_editor/tool/timeline_lookups.ts'
import { userRangeOf } from '#app/pages/video_editor/tool/video_editor_time.ts'
import { placed } from '#app/pages/video_editor/track/place.ts'
import styles from '#app/pages/video_editor/widgets/content/focus_frame.module.css'
import { useLiveElement } from '#app/pages/video_editor/widgets/use_live_element.ts'

/** Around the clip under the playhead. */
export function FocusFrame() {
  const follow = useLiveElement<HTMLDivElement>((element, { videoState, videoPageState }) => {
    const { projectWrapper: project } = videoState
    const { clip, index } = getCurrentTrackAndIndex(project, videoPageState.currentTime)
    element.hidden = !clip || videoPageState.movingKey !== undefined
    if (!clip || !project) return
    const { start, duration } = userRangeOf(clip, project)
    const isLast = index === project.trackAssets.length - 1
    const properties = {
      '--start': start,
      '--duration': duration,
      '--gap-before': index === 0 ? '0px' : '2.5px',
      '--gap-after': isLast ? '0px' : '2.5px',
    }
    for (const [name, value] of Object.entries(properties)) {
      element.style.setProperty(name, String(value))
    }
  })
  return (
    <div
      ref={follow}
      className={`${placed({ start: 0, duration: 0 }).className} ${styles.frame}`}
    />
  )
}
