/**
 * The selection on the timeline, and the sheets that belong to it. All changes of the selection go
 * through this module, so that no sheet stays open for another element.
 */
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import {
  updateActionSheetType,
  updateFourthActionSheetType,
  updateFourthHistorySheetType,
  updateSelectedKey,
  updateThirdActionSheetType,
  updateThirdHistorySheetType,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import {
  FourthBottomSheetType,
  SecondBottomSheetType,
  ThirdBottomSheetType,
} from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import {
  assetIdOf,
  findById,
  type ProjectElement,
} from '#app/pages/video_editor/project/project_element.ts'
import { getCurrentTrackAndIndex } from '#app/pages/video_editor/project/timeline_lookups.ts'
import {
  checkKeyId,
  checkKeyType,
  type TrackDisplayKey,
  VideoEditorTrackType,
} from '#app/pages/video_editor/project/track_display_key.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/**
 * The sheets of the second and the third tier, by the row of the element. Clips are not among them.
 */
const sheetsOfElements = new Map<
  VideoEditorTrackType,
  readonly [SecondBottomSheetType, ThirdBottomSheetType]
>([
  [VideoEditorTrackType.Music, [SecondBottomSheetType.Music, ThirdBottomSheetType.Music]],
  [VideoEditorTrackType.SubTitle, [SecondBottomSheetType.Text, ThirdBottomSheetType.Text]],
  [
    VideoEditorTrackType.MusicEffect,
    [SecondBottomSheetType.Music, ThirdBottomSheetType.MusicEffect],
  ],
  [VideoEditorTrackType.Record, [SecondBottomSheetType.Music, ThirdBottomSheetType.Record]],
  [VideoEditorTrackType.VideoEffect, [SecondBottomSheetType.Filter, ThirdBottomSheetType.Filter]],
])

/** Selects an element: opens its sheets, and closes those of the last one. */
export function selectElement(key: TrackDisplayKey): void {
  const sheets = sheetsOfElements.get(checkKeyType(key))
  if (!sheets) {
    selectClip(key)
    return
  }
  const [second, third] = sheets
  updateSelectedKey(key)
  updateActionSheetType(second)
  updateThirdActionSheetType(third)
  closeFourthTier()
}

/** Handles a tap on an element: selects it, or deselects it if it was selected. */
export function toggleElement(key: TrackDisplayKey): void {
  if (videoEditorPageState().selectedKey === key) clearSelection()
  else selectElement(key)
}

/** Deselects the element and closes its sheets, except the one of the second tier. */
export function clearSelection(): void {
  updateSelectedKey(undefined)
  closeThirdTier()
  closeFourthTier()
}

/** Must be called after changes of the project, which may have removed the selected element. */
export function dropLostSelection(): void {
  const { selectedKey, recording } = videoEditorPageState()
  const project = videoEditorPageProjectWrapper()
  if (!selectedKey || !project) return
  const isRecording = recording !== undefined && assetIdOf(recording) === checkKeyId(selectedKey)
  if (!isRecording && !elementOfKey(project, selectedKey)) clearSelection()
}

/**
 * Must be called after the playhead or the clips have moved. Deselects a clip that is no longer
 * under the playhead, so that the user does not delete it unseen.
 */
export function deselectPassedClip(): void {
  const { selectedKey, movingKey, currentTime } = videoEditorPageState()
  const { Video } = VideoEditorTrackType
  if (checkKeyType(selectedKey) !== Video || checkKeyType(movingKey) === Video) return
  const { clip } = getCurrentTrackAndIndex(videoEditorPageProjectWrapper(), currentTime)
  if (clip && assetIdOf(clip) !== checkKeyId(selectedKey)) updateSelectedKey(undefined)
}

/** Undefined if the project has no such element. */
export function elementOfKey(
  project: VideoProjectWrapper,
  key: TrackDisplayKey | undefined,
): ProjectElement | undefined {
  return findById<ProjectElement>(elementsOfRow(project, checkKeyType(key)), checkKeyId(key))
}

function elementsOfRow(
  project: VideoProjectWrapper,
  row: VideoEditorTrackType,
): readonly ProjectElement[] {
  switch (row) {
    case VideoEditorTrackType.Video:
      return project.trackAssets
    case VideoEditorTrackType.SubTitle:
      return project.subtitleAssets
    case VideoEditorTrackType.VideoEffect:
      return project.videoEffects
    case VideoEditorTrackType.None:
    case VideoEditorTrackType.MusicAdd:
      return []
    default:
      return project.audioAssets
  }
}

/**
 * Selects a clip. If the sheet of another tool is open, the clip's own sheet opens in the fourth
 * tier.
 */
function selectClip(key: TrackDisplayKey): void {
  const { showActionSheetType } = videoEditorPageState()
  const { None, Cut } = SecondBottomSheetType
  const isCutting = showActionSheetType === None || showActionSheetType === Cut
  updateSelectedKey(key)
  closeThirdTier()
  if (isCutting) {
    updateActionSheetType(Cut)
    closeFourthTier()
  } else {
    updateFourthActionSheetType(FourthBottomSheetType.Cut)
  }
}

function closeThirdTier(): void {
  const { showThirdActionSheetType: open } = videoEditorPageState()
  if (open === ThirdBottomSheetType.None) return
  updateThirdHistorySheetType(open)
  updateThirdActionSheetType(ThirdBottomSheetType.None)
}

function closeFourthTier(): void {
  const { showFourthActionSheetType: open } = videoEditorPageState()
  if (open === FourthBottomSheetType.None) return
  updateFourthHistorySheetType(open)
  updateFourthActionSheetType(FourthBottomSheetType.None)
}
