/*
 * Handles a tap on a clip of the main track: it compares the clip under the playhead with the
 * tapped one, seeks if they differ, and then toggles the selection.
 */
import { assetIdOf } from '#app/pages/video_editor/models/project_element.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/tool/editor_store.ts'
import { toggleElement } from '#app/pages/video_editor/tool/selection.ts'
import { getCurrentTrackAndIndex } from '#app/pages/video_editor/tool/timeline_lookups.ts'
import { seekToClip } from '#app/pages/video_editor/tool/timeline_sync.ts'
import { checkKeyId, type TrackDisplayKey } from '#app/redux/state/track_display_key.ts'

/** Selects the clip and brings the playhead to it. */
export function tapClip(key: TrackDisplayKey): void {
  const project = videoEditorPageProjectWrapper()
  const id = checkKeyId(key)
  const current = getCurrentTrackAndIndex(project, videoEditorPageState().currentTime).clip
  // No seek where the playhead is already on the tapped clip, so it keeps its place within it.
  if (current && assetIdOf(current) !== id) {
    seekToClip(project?.trackAssets.findIndex((clip) => assetIdOf(clip) === id) ?? -1)
  }
  toggleElement(key)
}
