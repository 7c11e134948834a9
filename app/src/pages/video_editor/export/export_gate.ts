/** Opens the export page for the open project, after checking whether it can be exported. */

import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { addProduceExceptionLog } from '#app/logger/produce_report/produce_report_util.ts'
import { ExportPageType } from '#app/model/export_page_type.ts'
import { renewCover } from '#app/pages/video_editor/cover/cover.ts'
import { succeeds, tellFailure } from '#app/pages/video_editor/editing/edit_project.ts'
import { editsDone, resendProject, runEdit } from '#app/pages/video_editor/editing/edit_queue.ts'
import {
  videoEditorPageProjectWrapper,
  videoEditorPageState,
} from '#app/pages/video_editor/editing/editor_store.ts'
import { draftDeletion, keepDraft } from '#app/pages/video_editor/editing/keep_draft.ts'
import { playOrPauseVideo } from '#app/pages/video_editor/editing/preview_control.ts'
import {
  exportWhenReady,
  requestUploadSession,
} from '#app/pages/video_editor/export/start_export.ts'
import { comingFilters } from '#app/pages/video_editor/panels/filter/filter_actions.ts'
import { bringFilter } from '#app/pages/video_editor/panels/filter/filter_files.ts'
import {
  bringLostFilters,
  lostFilters,
} from '#app/pages/video_editor/panels/filter/lost_filters.ts'
import {
  openAllAssets,
  sendToEngine,
  syncSDKVideoProject,
} from '#app/pages/video_editor/project/video_editor_project_utils.ts'
import { withSubtitlePictures } from '#app/pages/video_editor/text/subtitle_pictures.ts'
import { checkLogin } from '#app/routers/check_login.ts'
import type { PreparedExport } from '#app/routers/video_editor_pages.ts'
import { checkRight } from '#app/service/account/permission_dialog_util.ts'
import { SingleRun } from '#toolkit/single_run.ts'
import { withTimeout } from '#toolkit/with_timeout.ts'

/** Seconds. */
const kLongestExport = 600

/** Milliseconds. The download of the filters goes on for the next attempt. */
const kFilterTimeout = 15_000

const attempts = new SingleRun()

/**
 * Ignores further taps until the user has come back, or knows why the project cannot be exported.
 */
export async function tryExport(): Promise<void> {
  await attempts.run(() => succeeds(exportOpenProject()))
}

async function exportOpenProject(): Promise<void> {
  if (!(await checkLogin())) return
  Logger.pageShow(LogConstant.kPageProductVideoEditDone)
  if (!checkRight('VIDEO_EDIT')) return
  playOrPauseVideo(false)
  try {
    await exportWhenReady(prepareExport)
  } finally {
    // For the export the engine got the project with its subtitles, which the app itself draws over
    // the preview. The edit queue keeps this apart from another export that the user may start at
    // once.
    tellFailure(resendProject())
  }
}

/** Undefined if the project cannot be exported; the user has then been told why. */
async function prepareExport(): Promise<PreparedExport | undefined> {
  const missing = new Set(comingFilters())
  const arrivals = [...missing].map(async (filter) => {
    await bringFilter(filter)
    missing.delete(filter)
  })
  const settled = Promise.allSettled([bringLostFilters(), ...arrivals])
  await withTimeout(settled, kFilterTimeout).catch(() => {})
  // The last edit may have changed a filter or the cover.
  await editsDone()
  for (const { filter } of await lostFilters()) missing.add(filter)
  if (missing.size > 0) {
    const names = new Set([...missing].map(({ name }) => name))
    showQToast(`滤镜“${[...names].join('、')}”加载失败，请检查网络，或去掉该滤镜后导出`)
    return undefined
  }
  await renewCover()
  const project = await runEdit(async () => videoEditorPageProjectWrapper())
  if (!project) return undefined
  // Saves the project, since the phone may end the app before the film is finished.
  await keepDraft().catch((error) => {
    addProduceExceptionLog('VideoEditorActionUtils', 'saveToDraftAction', String(error))
  })
  if (project.duration > kLongestExport) {
    addProduceExceptionLog('video_editor_page', '_tryExport', 'export video > 10 mins')
    showQToast('无法导出超过10分钟的视频')
    return undefined
  }
  const projectWrapper = await runEdit(async () => {
    const exported = await syncSDKVideoProject(
      await openAllAssets(await withSubtitlePictures(project)),
    )
    await sendToEngine(exported)
    return exported
  })
  const sessionID = await requestUploadSession()
  if (sessionID === undefined) return undefined
  return {
    type: ExportPageType.VideoEditor,
    projectWrapper,
    coverImage: videoEditorPageState().coverData,
    coverSize: { width: project.videoWidth, height: project.videoHeight },
    sessionID,
    deleteDraft: draftDeletion(project.projectId),
  }
}
