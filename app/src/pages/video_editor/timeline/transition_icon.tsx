import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { openPanel } from '#app/pages/video_editor/editing/panels.ts'
import { updateSelectedTransitionIndex } from '#app/pages/video_editor/editing/state/actions_video_editor_page.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { transImageWithType } from '#app/pages/video_editor/panels/transition/transition_bean.ts'
import { placed } from '#app/pages/video_editor/timeline/place.ts'
import styles from '#app/pages/video_editor/timeline/transition_icon.module.css'
import type { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'

interface TransitionIconProps {
  /** The index of the place: 0 is before the first clip. */
  readonly position: number
  /** In user time. */
  readonly start: number
  readonly type: VideoTransitionType
  /** Whether the panel for this transition is open. */
  readonly isSelected: boolean
}

/** The button between two clips, or before the first, that opens the panel of transitions. */
export function TransitionIcon({ position, start, type, isSelected }: TransitionIconProps) {
  const image = transImageWithType(isSelected, true, type)
  return (
    <button
      type="button"
      {...placed({ start, duration: 0 }, { className: styles.icon })}
      aria-label={`转场 ${position + 1}`}
      aria-pressed={isSelected}
      onClick={() => {
        Logger.addClickEventLog(LogConstant.kActionClickTransition)
        updateSelectedTransitionIndex(position)
        openPanel(BottomDialogType.Transition)
      }}
    >
      {image && <img src={image} alt="" width={18} height={18} draggable={false} />}
    </button>
  )
}
