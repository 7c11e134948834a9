/*
 * Shows the transitions by category, marks the one at the selected place, and writes a tapped one
 * to the project at once. Unlike a panel with a local choice, it takes the mark from the project
 * in the store, so the mark moves when the edit has arrived there. Both edits, for one place and
 * for all, pause the preview first. Confirming only logs and closes the panel.
 */
import { useState } from 'react'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import {
  type TransitionResourceBean,
  transImageWithType,
  transitionBeans,
  transitionCategories,
} from '#app/pages/video_editor/models/transition_bean.ts'
import { pauseVideoIfNeed } from '#app/pages/video_editor/tool/preview_control.ts'
import {
  addTransition,
  applyTransitionToAll,
} from '#app/pages/video_editor/tool/transition_actions.ts'
import {
  isHeaderOrTailer,
  transitionAtIndex,
} from '#app/pages/video_editor/utils/edits/place_transition.ts'
import { headerTailerType } from '#app/pages/video_editor/utils/transition_rules.ts'
import { ApplyToAllButton } from '#app/pages/video_editor/widgets/apply_to_all_button.tsx'
import { CategoryStrip } from '#app/pages/video_editor/widgets/category_strip.tsx'
import { closePanel } from '#app/pages/video_editor/widgets/panels.ts'
import { useEditorView } from '#app/pages/video_editor/widgets/use_editor_view.ts'
import styles from '#app/pages/video_editor/widgets/video_editor_transition_widget.module.css'
import { BottomDialogType } from '#app/redux/state/editor_sheets.ts'
import { CommonBottomActionDialog } from '#app/widgets/bottom_action_dialog_widget.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * Built once when the module loads, in the order of transitionCategories; within a category the
 * transitions keep the order of transitionBeans.
 */
const categories = transitionCategories.map(({ categoryName: name }) => ({
  name,
  items: transitionBeans.filter(({ categoryName }) => categoryName === name),
}))

/** The transition at the place that the user has tapped on the timeline. */
export default function VideoEditorTransitionWidget() {
  // Type 0 stands for no transition, and also for a project that is not there. At a header or
  // tailer isAtEnd is true, and each transition whose type is not in headerTailerType is then
  // marked with data-unfit; elsewhere none is.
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
  // Stays the same for as long as the panel is mounted, so all edits of one visit carry the same
  // symbol.
  const [visit] = useState(() => Symbol('a visit to the transition panel'))
  // Undefined if no entry has this type; the strip then marks the first transition of the list.
  const selected = transitionBeans.find((transition) => transition.type === type)

  // Here is_change tells whether the place has a transition: false for type 0, true for others.
  const log = (event: string) => Logger.addClickEventLog(event, { is_change: type !== 0 })
  // Position is the one from the render in which the user tapped, so a selection that changes
  // during the pause does not redirect the edit.
  const apply = async (transition: TransitionResourceBean) => {
    await pauseVideoIfNeed()
    await addTransition(transition.type, position, visit)
  }
  // Spreads the type that the place had at the tap. With type 0 it passes 0 on, like any other
  // type.
  const applyToAll = async () => {
    log(LogConstant.kActionClickVideoEditTransitionToAll)
    showQToast('已经应用到全部')
    await pauseVideoIfNeed()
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
        log(LogConstant.kActionClickVideoEditTransitionConfirm)
        // Closes only the transition panel, not one that has replaced it in the meantime.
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
