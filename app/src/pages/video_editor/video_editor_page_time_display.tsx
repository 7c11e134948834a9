/*
 * Writes the time text straight into a span through a live element callback. The span has no
 * children in JSX, so a render by React does not overwrite the text.
 */
import { useLiveElement } from '#app/pages/video_editor/editing/use_live_element.ts'
import {
  timeFormatter,
  totalDurationInUserTime,
} from '#app/pages/video_editor/project/video_editor_time.ts'
import styles from '#app/pages/video_editor/video_editor_page_action_row.module.css'
import type { AppState } from '#app/redux/state/app_state.ts'

/** The time at the playhead, and the duration of the project. */
export function VideoEditorPageTimeDisplay() {
  const show = useLiveElement<HTMLSpanElement>((element, state) => {
    const text = textOf(state)
    // Many moments format to the same text, and the comparison spares the DOM those writes.
    if (element.textContent !== text) element.textContent = text
  })
  return <span className={styles.time} ref={show} />
}

function textOf({ videoState: { projectWrapper }, videoPageState }: AppState): string {
  // Without a project the duration is shown as 0.
  const length = projectWrapper ? totalDurationInUserTime(projectWrapper).duration : 0
  return [videoPageState.currentTime.start, length].map(timeFormatter).join('/')
}
