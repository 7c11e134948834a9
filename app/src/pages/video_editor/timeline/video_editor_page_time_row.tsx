import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { oneFrameTime, timeFormatter } from '#app/pages/video_editor/project/video_editor_time.ts'
import type { DrawnPart } from '#app/pages/video_editor/timeline/drawn_part.ts'
import { placed } from '#app/pages/video_editor/timeline/place.ts'
import { maxTimeInterval } from '#app/pages/video_editor/timeline/timeline_geometry.ts'
import styles from '#app/pages/video_editor/timeline/video_editor_page_time_row.module.css'

/** The ruler. Its ticks alternate between a time and a dot. */
export function VideoEditorPageTimeRow({ drawn }: { readonly drawn: DrawnPart }) {
  const length = useEditorView('VideoEditorPageTimeRow', ({ videoState }) =>
    Math.ceil(videoState.projectWrapper?.duration ?? 0),
  )
  return (
    <div className={styles.row} aria-hidden="true">
      {marksOf(length, drawn).map(({ time, text }) => (
        <span key={time} {...placed({ start: time, duration: 0 })}>
          <span className={text ? styles.time : styles.dot}>{text}</span>
        </span>
      ))}
    </div>
  )
}

interface Mark {
  readonly time: number
  /** Empty for a dot. */
  readonly text: string
}

/** The ticks of the rendered part; none for an empty project. */
function marksOf(length: number, { from, to, timeUnit }: DrawnPart): Mark[] {
  const step = maxTimeInterval(timeUnit)
  const first = Math.max(0, Math.floor(from / step))
  const last = length > 0 ? Math.floor(Math.min(to, length) / step + 1e-6) : -1
  return Array.from({ length: Math.max(0, last - first + 1) }, (_, index) => {
    const time = (first + index) * step
    return { time, text: (first + index) % 2 === 0 ? markText(time, step) : '' }
  })
}

/** The time of a tick. Within a second, it is the number of the frame. */
function markText(time: number, step: number): string {
  const rounded = Math.round(time * 10) / 10
  if (step >= 1 || Number.isInteger(rounded)) return timeFormatter(rounded)
  return `${Math.round((time % 1) / oneFrameTime)}f`
}
