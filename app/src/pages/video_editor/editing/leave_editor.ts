/** Leaves the editor, and saves the project as a draft if the user wants that. */

import { showMineList } from '#app/blocs/mine_tab.ts'
import { showBottomDialog } from '#app/components/standard/standard_dialog_widget.tsx'
import { disMissToast, showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { addProduceExceptionLog } from '#app/logger/produce_report/produce_report_util.ts'
import { renewCover } from '#app/pages/video_editor/cover/cover.ts'
import { editsDone, runEdit } from '#app/pages/video_editor/editing/edit_queue.ts'
import { videoEditorPageProjectWrapper } from '#app/pages/video_editor/editing/editor_store.ts'
import {
  kReadingTime,
  putBackDraft,
  saveDraft,
  saveFailureText,
} from '#app/pages/video_editor/editing/keep_draft.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { overlays } from '#toolkit/overlays.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

/** Asks whether to save the project. Without a project the editor closes at once. */
export function exitPreview(): void {
  if (!videoEditorPageProjectWrapper()) {
    leave()
    return
  }
  showBottomDialog({
    title: '是否保存改动至草稿箱',
    actionTitles: ['保存至草稿箱', '直接退出'],
    actionTap(index) {
      if (index === 0) unawaited(saveAndLeave(), 'saving a draft')
      if (index === 1) {
        unawaited(putBackDraft(), 'putting back a draft')
        leave()
      }
    },
  })
}

/** Milliseconds for which the message may be shown. It closes at the end of the save. */
const kUntilSaved = 600_000

async function saveAndLeave(): Promise<void> {
  const editor = appNavigator.top
  // Blocks the editor, since the draft would miss further edits.
  const rest = overlays.open(null, {
    barrier: 'transparent',
    closesOnTapBeside: false,
    onBack: () => {},
  })
  showQToast('正在保存到草稿中', { duration: kUntilSaved })
  // The last edit may have changed the cover.
  await editsDone()
  await renewCover()
  const failure = await runEdit(async () => {
    const project = videoEditorPageProjectWrapper()
    return project && saveDraft(project)
  }).catch((error) => {
    addProduceExceptionLog('VideoEditorActionUtils', 'saveToDraftAction', String(error))
    return saveFailureText(error)
  })
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditDraft, {
    is_status: failure ? '0' : '1',
  })
  rest.close()
  disMissToast()
  if (failure) {
    showQToast(failure, { duration: kReadingTime })
    return
  }
  leave(editor)
  showMineList('drafts')
}

function leave(editor = appNavigator.top): void {
  if (editor) appNavigator.closeWithPath(editor)
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditClose)
}
