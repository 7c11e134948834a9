/** What the views of the editor's screen share: panels, selection, play position. */

import type { Music } from '#app/model/music.ts'
import type { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import {
  BottomDialogType,
  FourthBottomSheetType,
  SecondBottomSheetType,
  ThirdBottomSheetType,
} from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import type { TrackDisplayKey } from '#app/pages/video_editor/project/track_display_key.ts'
import {
  userTimeRange,
  type VideoEditorUserTimeRange,
} from '#app/pages/video_editor/project/video_editor_time_range.ts'
import { addState } from '#app/redux/store.ts'
import type { PMVideoAudioAssetModel } from '#proto/gen/saved_project_pb.js'

export type VideoEditorPageState = OfOneVisit & Lasting

/** What starts anew with each opening of the editor. */
interface OfOneVisit {
  /** The panel over the editor. */
  readonly showDialogType: BottomDialogType
  readonly showActionSheetType: SecondBottomSheetType
  /** The sheet to go back to; one for each tier. */
  readonly fromHistorySheet: SecondBottomSheetType
  readonly showThirdActionSheetType: ThirdBottomSheetType
  readonly fromThirdHistorySheet: ThirdBottomSheetType
  readonly showFourthActionSheetType: FourthBottomSheetType
  readonly fromFourthHistorySheet: FourthBottomSheetType

  /** Whether the text of a subtitle is being written. */
  readonly showEditorText: boolean

  /** The bar that is selected on the timeline. */
  readonly selectedKey: TrackDisplayKey | undefined
  /** Of the places between the clips; 0 is in front of the first clip, -1 is none. */
  readonly selectedTransitionIndex: number

  /** The playhead: its start. */
  readonly currentTime: VideoEditorUserTimeRange
  readonly isPlaying: boolean
  /** The zoom of the timeline: seconds for each 45 pixels. */
  readonly currentVideoTimeUnit: number

  /** The bar whose edge is being dragged. */
  readonly movingKey: TrackDisplayKey | undefined
  /** Pixels that the edge has moved. */
  readonly movedPosition: number
  readonly isLeftMoved: boolean

  /** What is being recorded: it grows on the timeline, and is not yet in the project. */
  readonly recording: PMVideoAudioAssetModel | undefined

  /** Encoded pictures. */
  readonly coverData: Uint8Array | undefined
  readonly selectedMusic: Music | undefined
}

interface Lasting {
  /** The voice of the next recordings. */
  readonly selectRecordChangerId: number

  readonly scaleType: PhotoGenerateScaleType | undefined
  /** The id of the preview; -1 while there is none. */
  readonly texture: number
}

export const newVisit: OfOneVisit = {
  showDialogType: BottomDialogType.None,
  showActionSheetType: SecondBottomSheetType.None,
  fromHistorySheet: SecondBottomSheetType.None,
  showThirdActionSheetType: ThirdBottomSheetType.None,
  fromThirdHistorySheet: ThirdBottomSheetType.None,
  showFourthActionSheetType: FourthBottomSheetType.None,
  fromFourthHistorySheet: FourthBottomSheetType.None,
  showEditorText: false,
  selectedKey: undefined,
  selectedTransitionIndex: -1,
  currentTime: userTimeRange(0, 0),
  isPlaying: false,
  currentVideoTimeUnit: 1,
  movingKey: undefined,
  movedPosition: 0,
  isLeftMoved: false,
  recording: undefined,
  coverData: undefined,
  selectedMusic: undefined,
}

export const videoEditorPageState: VideoEditorPageState = {
  ...newVisit,
  selectRecordChangerId: 0,
  scaleType: undefined,
  texture: -1,
}

addState({ videoPageState: videoEditorPageState })
