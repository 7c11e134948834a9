import { eventBus } from '#app/events/event_bus_hub.ts'
import {
  VideoEditorChangeScrollEvent,
  VideoEditorScrollType,
} from '#app/events/video_editor_change_scroll_event.ts'
import { editProject } from '#app/pages/video_editor/editing/edit_project.ts'
import { videoEditorPageState } from '#app/pages/video_editor/editing/editor_store.ts'
import { selectElement } from '#app/pages/video_editor/editing/selection.ts'
import {
  updateMovedPosition,
  updateMovingKey,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import {
  keyByType,
  VideoEditorTrackType,
} from '#app/pages/video_editor/editing/state/track_display_key.ts'
import { deleteElement } from '#app/pages/video_editor/project/edits/delete_element.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { buildStartRecordAsset } from '#app/pages/video_editor/project/video_editor_audio_utils.ts'
import type { VideoEditorSDKTimeRange } from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { itemWidthForTime } from '#app/pages/video_editor/timeline/timeline_geometry.ts'
import { changed } from '#proto/changed.ts'

/** Stands on the timeline while a recording is made, and grows under the playhead. */
export class RecordingPlaceholder {
  private readonly sound
  private readonly key
  private readonly startTime = videoEditorPageState().currentTime.start

  constructor(start: VideoEditorSDKTimeRange) {
    this.sound = buildStartRecordAsset(start)
    this.key = keyByType(VideoEditorTrackType.Record, this.id)
  }

  get id(): bigint {
    return assetIdOf(this.sound)
  }

  /** Not if the user already makes the next recording. */
  get isGrowing(): boolean {
    return videoEditorPageState().movingKey === this.key
  }

  show(): void {
    editProject(
      (project) => changed(project, { audioAssets: [...project.audioAssets, this.sound] }),
      { isPreviewed: false },
    )
    selectElement(this.key)
    updateMovingKey(this.key)
  }

  grow(seconds: number): void {
    const { currentVideoTimeUnit } = videoEditorPageState()
    updateMovedPosition(itemWidthForTime(seconds, currentVideoTimeUnit))
    const offset = itemWidthForTime(this.startTime + seconds, currentVideoTimeUnit)
    eventBus.fire(new VideoEditorChangeScrollEvent(VideoEditorScrollType.toOffset, { offset }))
  }

  /** Nothing happens where the recording has taken its place. */
  remove(): void {
    if (this.isGrowing) {
      updateMovingKey(undefined)
      updateMovedPosition(0)
    }
    editProject((project) => deleteElement(project, this.id))
  }
}
