/** The state that the views of the editor's page share: panels, selection, play position. */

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

/** The values that are reset each time the editor opens. */
interface OfOneVisit {
  /** The panel over the editor. */
  readonly showDialogType: BottomDialogType
  readonly showActionSheetType: SecondBottomSheetType
  /** The sheet that each tier still shows while it closes. */
  readonly fromHistorySheet: SecondBottomSheetType
  readonly showThirdActionSheetType: ThirdBottomSheetType
  readonly fromThirdHistorySheet: ThirdBottomSheetType
  readonly showFourthActionSheetType: FourthBottomSheetType
  readonly fromFourthHistorySheet: FourthBottomSheetType

  /** Whether the panel for the text of a subtitle is open. */
  readonly showEditorText: boolean

  /** The bar that is selected on the timeline. */
  readonly selectedKey: TrackDisplayKey | undefined
  /** The selected place for a transition: 0 is before the first clip, -1 is none. */
  readonly selectedTransitionIndex: number

  /** The playhead, as the start of the range. */
  readonly currentTime: VideoEditorUserTimeRange
  readonly isPlaying: boolean
  /** The zoom of the timeline: the seconds in 45 pixels. */
  readonly currentVideoTimeUnit: number

  /** The bar whose edge is being dragged. */
  readonly movingKey: TrackDisplayKey | undefined
  /** The distance that the edge has moved, in pixels. */
  readonly movedPosition: number
  readonly isLeftMoved: boolean

  /** The running recording. It grows on the timeline, but is not in the project yet. */
  readonly recording: PMVideoAudioAssetModel | undefined

  /** The cover, as an encoded picture. */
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
