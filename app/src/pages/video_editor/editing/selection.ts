/**
 * What is selected on the timeline, and the sheets that go with it. Every tap, every new element and
 * every deletion selects through here, so that no sheet stays open for something else.
 */

import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import {
  updateActionSheetType,
  updateBottomDialogType,
  updateFourthActionSheetType,
  updateFourthHistorySheetType,
  updateSelectedKey,
  updateThirdActionSheetType,
  updateThirdHistorySheetType,
} from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import {
  BottomDialogType,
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

/** The sheets of the second and the third tier for each kind of element but clips. */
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

/** Opens the sheets of that element and closes those of the one before. */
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

/** For taps: a second one on the same element deselects it. */
export function toggleElement(key: TrackDisplayKey): void {
  if (videoEditorPageState().selectedKey === key) clearSelection()
  else selectElement(key)
}

/** Closes all that belongs to the selected element; the sheet of the second tier stays. */
export function clearSelection(): void {
  updateSelectedKey(undefined)
  closeThirdTier()
  closeFourthTier()
}

/** To be called when the project has changed: the selected element may be gone. */
export function dropLostSelection(): void {
  const { selectedKey, recording } = videoEditorPageState()
  const project = videoEditorPageProjectWrapper()
  if (!selectedKey || !project) return
  const isRecording = recording !== undefined && assetIdOf(recording) === checkKeyId(selectedKey)
  if (!isRecording && !elementOfKey(project, selectedKey)) clearSelection()
}

/**
 * To be called when the playhead or the clips have moved: a clip stays selected while it is there or is
 * trimmed. Out of sight, nobody expects it to be deleted.
 */
export function deselectPassedClip(): void {
  const { selectedKey, movingKey, currentTime } = videoEditorPageState()
  const { Video } = VideoEditorTrackType
  if (checkKeyType(selectedKey) !== Video || checkKeyType(movingKey) === Video) return
  const { clip } = getCurrentTrackAndIndex(videoEditorPageProjectWrapper(), currentTime)
  if (clip && assetIdOf(clip) !== checkKeyId(selectedKey)) updateSelectedKey(undefined)
}

/** Undefined if the project has no such element, or no more. */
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

/** Beside the sheet of another tool, clips have their own in the fourth tier. */
function selectClip(key: TrackDisplayKey): void {
  const { showActionSheetType, showDialogType } = videoEditorPageState()
  const { None, Cut } = SecondBottomSheetType
  const isCutting = showActionSheetType === None || showActionSheetType === Cut
  updateSelectedKey(key)
  closeThirdTier()
  if (isCutting) {
    updateActionSheetType(Cut)
    closeFourthTier()
  } else {
    updateFourthActionSheetType(FourthBottomSheetType.Cut)
    // It shows the volume of what was selected before.
    if (showDialogType === BottomDialogType.MusicVolume) {
      updateBottomDialogType(BottomDialogType.None)
    }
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
