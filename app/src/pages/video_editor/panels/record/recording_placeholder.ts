/*
 * Draws a running recording on the timeline through state that all placeholders share in the
 * editor store: the recording, the moving key and the moved position. VoiceTake shows it when the
 * microphone has started, lets it grow with the elapsed seconds, rewinds it if no sound was
 * placed, and removes it in the end. The recording in the store tells which placeholder owns that
 * state, so an older one leaves a newer one alone.
 */
import { eventBus } from '#app/events/event_bus_hub.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { seekToTime } from '#app/pages/video_editor/editing/preview_control.ts'
import { dropLostSelection, selectElement } from '#app/pages/video_editor/editing/selection.ts'
import {
  updateMovedPosition,
  updateMovingKey,
  updateRecording,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import {
  VideoEditorChangeScrollEvent,
  VideoEditorScrollType,
} from '#app/pages/video_editor/editing/video_editor_change_scroll_event.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import {
  keyByType,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import { buildStartRecordAsset } from '#app/pages/video_editor/project/video_editor_audio_utils.ts'
import {
  userTimeRange,
  type VideoEditorSDKTimeRange,
} from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { itemWidthForTime } from '#app/pages/video_editor/timeline/timeline_geometry.ts'

/** The placeholder of a running recording on the timeline, which grows under the playhead. */
export class RecordingPlaceholder {
  private readonly sound
  private readonly key
  /**
   * Read at construction, before grow() scrolls the timeline, since rewind() needs the time at
   * which the recording began.
   */
  private readonly startTime = videoEditorPageState().currentTime
  private endTime = this.startTime

  constructor(start: VideoEditorSDKTimeRange) {
    this.sound = buildStartRecordAsset(start)
    this.key = keyByType(VideoEditorTrackType.Record, assetIdOf(this.sound))
  }

  /** False once the user has started the next recording. */
  get isGrowing(): boolean {
    // Compares the object itself, so this is also false before show() and after remove().
    return videoEditorPageState().recording === this.sound
  }

  show(): void {
    updateRecording(this.sound)
    selectElement(this.key)
    updateMovingKey(this.key)
  }

  /**
   * From a start at 1 s, 2.5 seconds give a placeholder as wide as 2.5 s and scroll the timeline
   * to the offset of 3.5 s.
   */
  grow(seconds: number): void {
    const { currentVideoTimeUnit } = videoEditorPageState()
    updateMovedPosition(itemWidthForTime(seconds, currentVideoTimeUnit))
    this.endTime = userTimeRange(this.startTime.start + seconds, 0)
    const offset = itemWidthForTime(this.endTime.start, currentVideoTimeUnit)
    eventBus.fire(new VideoEditorChangeScrollEvent(VideoEditorScrollType.toOffset, { offset }))
  }

  /** Puts the playhead back to where it was, unless the user has moved it since. */
  rewind(): void {
    // Before the first grow() the end is still the start, so a rewind then seeks to where the
    // playhead already is.
    const isAtEnd = videoEditorPageState().currentTime.start === this.endTime.start
    if (this.isGrowing && isAtEnd) seekToTime(this.startTime)
  }

  /**
   * Does nothing if a newer recording owns the shared state, or on a second call.
   */
  remove(): void {
    if (!this.isGrowing) return
    updateRecording(undefined)
    updateMovingKey(undefined)
    updateMovedPosition(0)
    dropLostSelection()
  }
}
