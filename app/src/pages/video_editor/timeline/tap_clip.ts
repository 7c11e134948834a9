/*
 * Handles a tap on a clip: seeks to it if the playhead is in another clip, then toggles its
 * selection.
 */
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { toggleElement } from '#app/pages/video_editor/editing/selection.ts'
import { assetIdOf } from '#app/pages/video_editor/project/project_element.ts'
import { getCurrentTrackAndIndex } from '#app/pages/video_editor/project/timeline_lookups.ts'
import {
  checkKeyId,
  type TrackDisplayKey,
} from '#app/pages/video_editor/project/track_display_key.ts'
import { seekToClip } from '#app/pages/video_editor/timeline/timeline_sync.ts'

/** Selects the clip and moves the playhead into it. */
export function tapClip(key: TrackDisplayKey): void {
  const project = videoEditorPageProjectWrapper()
  const id = checkKeyId(key)
  const current = getCurrentTrackAndIndex(project, videoEditorPageState().currentTime).clip
  // A tap on the clip under the playhead leaves the playhead where it is. If there is no clip at
  // the current time, nothing is sought either.
  if (current && assetIdOf(current) !== id) {
    seekToClip(project?.trackAssets.findIndex((clip) => assetIdOf(clip) === id) ?? -1)
  }
  toggleElement(key)
}
