/** Leaves the editor, with the project as a draft or without. */

import { showMineList } from '#app/blocs/mine_tab.ts'
import { showBottomDialog } from '#app/components/standard/standard_dialog_widget.tsx'
import { disMissToast, showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { addProduceExceptionLog } from '#app/logger/produce_report/produce_report_util.ts'
import { renewCover } from '#app/pages/video_editor/cover/cover.ts'
import { editsDone, runEdit } from '#app/pages/video_editor/editing/edit_queue.ts'
import { videoEditorPageProjectWrapper } from '#app/pages/video_editor/editing/editor_store.ts'
import { putBackDraft, saveDraft } from '#app/pages/video_editor/editing/kept_draft.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { failureText } from '#app/utils/failure_text.ts'
import { overlays } from '#toolkit/overlays.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

/** Asks what is to become of the project. Whoever has none yet simply leaves. */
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

/** Milliseconds; long enough for any save, whose end takes the message away. */
const kUntilSaved = 600_000

async function saveAndLeave(): Promise<void> {
  const editor = appNavigator.top
  // The draft would not have what is edited now.
  const rest = overlays.open(null, {
    barrier: 'transparent',
    closesOnTapBeside: false,
    onBack: () => {},
  })
  showQToast('正在保存到草稿中', { duration: kUntilSaved })
  // The last edit may have changed the cover just now.
  await editsDone()
  await renewCover()
  const failure = await runEdit(async () => {
    const project = videoEditorPageProjectWrapper()
    if (project) await saveDraft(project)
  }).then(
    () => null,
    (error) => {
      addProduceExceptionLog('VideoEditorActionUtils', 'saveToDraftAction', String(error))
      return failureText(error, '保存草稿失败，请重试')
    },
  )
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditDraft, {
    is_status: failure ? '0' : '1',
  })
  rest.close()
  disMissToast()
  if (failure) {
    showQToast(failure)
    return
  }
  leave(editor)
  showMineList('drafts')
}

function leave(editor = appNavigator.top): void {
  if (editor) appNavigator.closeWithPath(editor)
  Logger.addClickEventLog(LogConstant.kActionClickVideoEditClose)
}
