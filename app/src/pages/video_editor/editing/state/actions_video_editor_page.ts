/** Actions that replace a value in the state of the editor's page. */

import { logChange } from '#app/pages/video_editor/editing/editor_store.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import {
  newVisit,
  type VideoEditorPageState,
} from '#app/pages/video_editor/editing/state/video_editor_page_state.ts'
import {
  userTimeRange,
  type VideoEditorUserTimeRange,
} from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { makeAction } from '#app/redux/store.ts'

/**
 * Builds an action whose changes are laid over the page state, so fields that changes() does not
 * return keep their values. With Payload left at void, as for disposeState, the result is called
 * without an argument.
 */
function pageAction<Payload = void>(
  name: string,
  changes: (payload: Payload) => Partial<VideoEditorPageState>,
): (payload: Payload) => void {
  const act = makeAction<Payload>(`VideoEditorPageActions-${name}`, (state, payload) => ({
    ...state,
    videoPageState: { ...state.videoPageState, ...changes(payload) },
  }))
  return (payload) => {
    // Logged before the dispatch. For updateSelectedKey the log gets '_updateSelectedKey', while
    // the action is named 'VideoEditorPageActions-updateSelectedKey'.
    logChange(`_${name}`, true)
    act(payload)
  }
}

/**
 * Ties the type of the payload to the field that it replaces: updateMovedPosition(12) yields {
 * movedPosition: 12 }. A payload of undefined is written too, which is how
 * updateSelectedKey(undefined) deselects.
 */
const replace = <Field extends keyof VideoEditorPageState>(name: string, field: Field) =>
  pageAction(name, (value: VideoEditorPageState[Field]) => ({ [field]: value }))

export const updateActionSheetType = replace('updateActionSheetType', 'showActionSheetType')
export const updateHistorySecondSheet = replace('updateHistorySecondSheet', 'fromHistorySheet')
export const updateThirdActionSheetType = replace(
  'updateThirdActionSheetType',
  'showThirdActionSheetType',
)
/**
 * closeThirdTier() in selection.ts stores the open sheet here before it sets the tier to None, so
 * that the closing tier still knows what to show.
 */
export const updateThirdHistorySheetType = replace(
  'updateThirdHistorySheetType',
  'fromThirdHistorySheet',
)
export const updateFourthActionSheetType = replace(
  'updateFourthActionSheetType',
  'showFourthActionSheetType',
)
export const updateFourthHistorySheetType = replace(
  'updateFourthHistorySheetType',
  'fromFourthHistorySheet',
)

export const updateEditorShowText = replace('updateEditorShowText', 'showEditorText')

/**
 * Sets the key alone. The sheets are opened and closed by selection.ts, so a direct call can leave
 * a sheet open for another element.
 */
export const updateSelectedKey = replace('updateSelectedKey', 'selectedKey')
export const updateSelectedTransitionIndex = replace(
  'updateSelectedTransitionIndex',
  'selectedTransitionIndex',
)

export const updateIsPlayingAction = replace('updateIsPlayingAction', 'isPlaying')
export const updateTimeUnit = replace('updateTimeUnit', 'currentVideoTimeUnit')
export const updateMovingKey = replace('updateMovingKey', 'movingKey')
export const updateMovedPosition = replace('updateMovedPosition', 'movedPosition')
export const updateIsLeftMoved = replace('updateIsLeftMoved', 'isLeftMoved')

export const updateRecording = replace('updateRecording', 'recording')
export const updateCurrentSelectedMusic = replace('updateCurrentSelectedMusic', 'selectedMusic')
export const updateCurrentRecordChangerId = replace(
  'updateCurrentRecordChangerId',
  'selectRecordChangerId',
)

export const updateCoverData = replace('updateCoverData', 'coverData')
export const updateScaleType = replace('updateScaleType', 'scaleType')
/**
 * Not part of newVisit, so disposeState leaves it as it is; the same holds for scaleType and
 * selectRecordChangerId.
 */
export const updateTexture = replace('updateTexture', 'texture')

/** Sets the open panel. When it closes, no transition is selected any more. */
export const updateBottomDialogType = pageAction(
  'updateBottomDialogType',
  (showDialogType: BottomDialogType) => ({
    showDialogType,
    ...(showDialogType === BottomDialogType.None && { selectedTransitionIndex: -1 }),
  }),
)

/**
 * Passes just start and duration on to userTimeRange, so the caller's own object does not end up
 * in the state.
 */
export const updateCurrentTime = pageAction(
  'updateCurrentTime',
  ({ start, duration }: VideoEditorUserTimeRange) => ({
    currentTime: userTimeRange(start, duration),
  }),
)

/**
 * Resets the state when the editor closes. The preview keeps its id, since it is released later.
 */
export const disposeState = pageAction('disposeState', () => newVisit)
