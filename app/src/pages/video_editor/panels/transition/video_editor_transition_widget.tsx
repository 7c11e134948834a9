/*
 * Offers the catalogue of transitions by category and places the tapped one at the selected
 * position. The outer component reads the position, the transition there and whether it is at an
 * end of the project; the inner one holds the choice and sends the edits. A tap pauses the
 * preview, starts `addTransition` and shows the new type until that promise settles, after which
 * the project's own type is shown. A refused transition therefore loses its highlight without
 * further code here.
 */
import { useState } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { closePanel } from '#app/pages/video_editor/editing/panels.ts'
import { pauseHere } from '#app/pages/video_editor/editing/preview_control.ts'
import { BottomDialogType } from '#app/pages/video_editor/editing/state/editor_sheets.ts'
import { useEditorView } from '#app/pages/video_editor/editing/use_editor_view.ts'
import { ApplyToAllButton } from '#app/pages/video_editor/panel_parts/apply_to_all_button.tsx'
import { CommonBottomActionDialog } from '#app/pages/video_editor/panel_parts/bottom_action_dialog_widget.tsx'
import { CategoryStrip } from '#app/pages/video_editor/panel_parts/category_strip.tsx'
import { useChoice } from '#app/pages/video_editor/panel_parts/use_choice.ts'
import {
  addTransition,
  applyTransitionToAll,
} from '#app/pages/video_editor/panels/transition/transition_actions.ts'
import {
  type TransitionResourceBean,
  transImageWithType,
  transitionBeans,
  transitionCategories,
} from '#app/pages/video_editor/panels/transition/transition_bean.ts'
import styles from '#app/pages/video_editor/panels/transition/video_editor_transition_widget.module.css'
import {
  isHeaderOrTailer,
  transitionAtIndex,
} from '#app/pages/video_editor/project/edits/place_transition.ts'
import type { VideoTransitionType } from '#proto/gen/engine/clip_pb.js'
import { headerTailerType } from '#proto/transition_overlap.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Regroups the flat list by category name, once when the module is loaded. The strip thus gets the
 * same array and the same transition objects on each render.
 */
const categories = transitionCategories.map(({ categoryName: name }) => ({
  name,
  items: transitionBeans.filter(({ categoryName }) => categoryName === name),
}))

/** The panel for the transition that was tapped on the timeline. */
export default function VideoEditorTransitionWidget() {
  // Without a project, or without a transition at the position, the type is 0. `isAtEnd` is false
  // while there is no project.
  const { position, type, isAtEnd } = useEditorView(
    'VideoEditorTransitionWidget',
    ({ videoState: { projectWrapper: project }, videoPageState }) => {
      const { selectedTransitionIndex: position } = videoPageState
      return {
        position,
        type: (project && transitionAtIndex(position, project)?.type) ?? 0,
        isAtEnd: project !== undefined && isHeaderOrTailer(position, project),
      }
    },
  )
  // Another position remounts the component, so a choice still pending for the previous one cannot
  // show up here.
  return <Transition key={position} position={position} type={type} isAtEnd={isAtEnd} />
}

interface TransitionProps {
  /** Counted as in `placeTransition`. */
  readonly position: number
  readonly type: VideoTransitionType
  /** Whether it is at an end of the project, where few transitions fit. */
  readonly isAtEnd: boolean
}

function Transition({ position, type: placed, isAtEnd }: TransitionProps) {
  const [visit] = useState(() => Symbol('a visit to the transition panel'))
  // From here on, `type` is the shown transition, and `placed` the one the project has.
  const [type, choose] = useChoice(placed)
  // Undefined for a type that the catalogue lacks; the strip then highlights its first entry.
  const selected = transitionBeans.find((transition) => transition.type === type)

  const log = (event: string) => Logger.addClickEventLog(event, { is_change: type !== 0 })
  // The parameter `type` is the tapped transition and hides the shown one. Transitions marked as
  // unfit can be tapped as well; `addTransition` then refuses them with a message.
  const apply = async ({ type }: TransitionResourceBean) => {
    // Pauses before the edit, because `addTransition` may start a preview of its own once the edit
    // is done.
    pauseHere()
    // Passes the promise along, so the choice lasts until `addTransition` has its result, rather
    // than until the default `editsDone()`.
    await choose(type, addTransition(type, position, visit))
  }
  // Applies the shown type, which can also be the entry for no transition. It needs no `choose`,
  // as the shown type stays the same.
  const applyToAll = async () => {
    log(LogConstant.kActionClickVideoEditTransitionToAll)
    pauseHere()
    await applyTransitionToAll(type, visit)
  }
  return (
    <CommonBottomActionDialog
      height={162}
      addBottomInset
      title="转场"
      leading={
        <ApplyToAllButton
          onTap={() => unawaited(applyToAll(), 'giving all places the same transition')}
        />
      }
      onConfirm={() => {
        // Placing happens on the tap, so nothing is left to save here.
        log(LogConstant.kActionClickVideoEditTransitionConfirm)
        closePanel(BottomDialogType.Transition)
      }}
    >
      <CategoryStrip
        categories={categories}
        selected={selected ?? transitionBeans[0]}
        onSelect={(transition) => unawaited(apply(transition), 'placing a transition')}
        keyOf={(transition) => transition.type}
      >
        {(transition, isSelected) => (
          <span
            className={styles.transition}
            data-selected={isSelected || undefined}
            data-unfit={(isAtEnd && !headerTailerType.has(transition.type)) || undefined}
          >
            <img
              src={transImageWithType(isSelected, false, transition.type)}
              alt=""
              width={35}
              height={30}
              draggable={false}
            />
            {transition.name}
          </span>
        )}
      </CategoryStrip>
    </CommonBottomActionDialog>
  )
}
