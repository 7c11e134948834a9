/** The steps to an export that the editor and templates share. */

import { underLoadingDialog } from '#app/components/dialog/widget_progress_dialog.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { openExport, type PreparedExport } from '#app/routers/video_editor_pages.ts'
import * as HttpService from '#app/service/network/http_service.ts'

/**
 * Opens the export page when the video has been prepared, and resolves when it has closed. Opens
 * nothing if there is no video, or if a link has opened another page meanwhile.
 */
export async function exportWhenReady(
  prepare: () => Promise<PreparedExport | undefined>,
  usualFailure?: string,
): Promise<void> {
  const { top } = appNavigator
  const video = await underLoadingDialog(prepare, usualFailure)
  if (video && appNavigator.top === top) await openExport(video)
}

/** The server's token for the upload of a video; undefined after a failure, which is told. */
export async function requestUploadSession(): Promise<string | undefined> {
  const { data, failure } = await HttpService.requestVideoUploadToken()
  if (!failure) return data
  showQToast(failure.offline ? '网络状况异常,请检查网络' : failure.message)
  return undefined
}
