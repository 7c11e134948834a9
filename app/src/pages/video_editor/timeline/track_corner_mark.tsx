/*
 * Chooses and draws the small badges on a clip. The open panel, or without one the open sheet,
 * decides on a single kind of mark for all clips; each clip then fills it with its own speed,
 * filter, volume or duration. A clip can still end up without a badge, when its value is not worth
 * showing or it is not selected.
 */
import type { ReactNode } from 'react'
import {
  BottomDialogType,
  SecondBottomSheetType,
} from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import type { VideoEditorPageState } from '#app/pages/video_editor/editing/state/video_editor_page_state.ts'
import { useLiveElement } from '#app/pages/video_editor/editing/use_live_element.ts'
import { changerName } from '#app/pages/video_editor/panels/sound/whine.ts'
import { durationForWidth } from '#app/pages/video_editor/timeline/timeline_geometry.ts'
import styles from '#app/pages/video_editor/timeline/track_corner_mark.module.css'
import { imgNoX } from '#app/utils/asset_utils.ts'
import type { PMVideoTrackAssetModel } from '#proto/gen/saved_project_pb.js'
import { decimalText } from '#toolkit/decimal_text.ts'

/**
 * Undefined means that no clip has a badge.
 */
type CornerMark = 'speed' | 'volume' | 'filter' | 'duration' | undefined

/**
 * An open panel that is not listed here hides the marks; it does not fall back to the sheet or the
 * duration.
 */
const marksOfPanels = new Map<BottomDialogType, CornerMark>([
  [BottomDialogType.Speed, 'speed'],
  [BottomDialogType.Music, 'volume'],
  [BottomDialogType.Filter, 'filter'],
])

/**
 * Consulted only when no panel is open. Sheets that are not listed show the duration.
 */
const marksOfSheets = new Map<SecondBottomSheetType, CornerMark>([
  [SecondBottomSheetType.Music, 'volume'],
  [SecondBottomSheetType.Filter, 'filter'],
  [SecondBottomSheetType.Cut, 'speed'],
])

/** The property that all clips show while the user edits it. */
export const cornerMark = ({
  showDialogType: panel,
  showActionSheetType: sheet,
}: VideoEditorPageState): CornerMark =>
  panel === BottomDialogType.None
    ? (marksOfSheets.get(sheet) ?? 'duration')
    : marksOfPanels.get(panel)

interface TrackCornerMarkProps {
  readonly mark: CornerMark
  readonly clip: PMVideoTrackAssetModel
  /** Seconds of user time. */
  readonly duration: number
  readonly isSelected: boolean
}

/** The badges in the upper left corner of a clip. A narrow clip cuts them off. */
export function TrackCornerMark(props: TrackCornerMarkProps) {
  // Null and false both mean no badge, and then the surrounding span is left out too.
  const badges = badgesOf(props)
  return badges && <span className={styles.mark}>{badges}</span>
}

function badgesOf({ mark, clip, duration, isSelected }: TrackCornerMarkProps): ReactNode {
  const { speed, filter, volume, audiofilterModel } = clip
  // Converted to a number for the comparison and the lookup of the name. A clip without a model
  // counts as 0, which shows no voice changer.
  const changerId = Number(audiofilterModel?.audioChangeType ?? 0)
  switch (mark) {
    case 'speed':
      // Only exactly 1 is hidden. A speed of 1.004 has a badge, although it is rounded to 1 there.
      if (speed === 1) return null
      return <Badge icon="ios3x_subscript_icon_prompt_white_s_normal@3x">{speedText(speed)}</Badge>
    case 'duration':
      return isSelected && <DurationBadge duration={duration} />
    case 'filter':
      if (!filter?.filterName) return null
      return (
        <Badge icon="ios3x_timeline_icon_Filter_white_32px_normal@3x">{filter.filterName}</Badge>
      )
    // Unlike the other marks, this one appears on every clip, whatever its value: a volume of 0.5
    // reads 50, and 0 is shown as well.
    case 'volume':
      return (
        <>
          <Badge icon="ios3x_timeline_icon_volume_white_32px_normal3x">
            {Math.round(volume * 100)}
          </Badge>
          {changerId !== 0 && <Badge>{changerName(changerId)}</Badge>}
        </>
      )
    default:
      return null
  }
}

function Badge({ icon, children }: { readonly icon?: string; readonly children: ReactNode }) {
  return (
    <span className={styles.badge}>
      {icon && <img src={imgNoX(icon)} alt="" width={16} height={16} draggable={false} />}
      {children}
    </span>
  )
}

/** The duration of the clip, which changes while an edge is being dragged. */
function DurationBadge({ duration }: { readonly duration: number }) {
  // Writes the text straight into the span, which is rendered without children so that React has
  // no text of its own there. The dragged distance is converted at the current zoom: with 1 s in
  // 45 pixels, a 3 s clip pulled by 90 pixels reads 5.0s.
  const show = useLiveElement<HTMLSpanElement>((element, { videoPageState }) => {
    const { movedPosition, currentVideoTimeUnit } = videoPageState
    const seconds = duration + durationForWidth(movedPosition, currentVideoTimeUnit)
    element.textContent = `${seconds.toFixed(1)}s`
  })
  return <span className={styles.badge} ref={show} />
}

/**
 * Two decimals are kept: 1.256 becomes 1.26.
 */
const speedText = (speed: number) => `${decimalText(Math.round(speed * 100) / 100)}X`
