/**
 * Opens the export page for the finished video, after checking the user's rights and the photos.
 */

import { create } from '@bufbuild/protobuf'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { ExportPageType } from '#app/model/export_page_type.ts'
import { slotsForUser } from '#app/pages/template/template_video/models/shown_slots.ts'
import { auditSlots } from '#app/pages/template/template_video/net/audit.ts'
import type { PreviewBloc } from '#app/pages/template/template_video/pages/preview/preview_bloc.ts'
import type { ProjectBloc } from '#app/pages/template/template_video/pages/project/project_bloc.ts'
import { saveTemplatePicture } from '#app/pages/template/template_video/util/template_pictures.ts'
import { showAuditFailedDialog } from '#app/pages/template/view/audit_failed_dialog.tsx'
import {
  exportWhenReady,
  requestUploadSession,
} from '#app/pages/video_editor/export/start_export.ts'
import { checkLogin } from '#app/routers/check_login.ts'
import type { PreparedExport } from '#app/routers/video_editor_pages.ts'
import { checkRight } from '#app/service/account/permission_dialog_util.ts'
import { getString } from '#app/utils/tovi_localizations.ts'
import { getRandomID } from '#packages/bq_video_render/index.ts'
import { changed } from '#proto/changed.ts'
import { PMVideoCoverModelSchema, type VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/**
 * Login comes before the check of the right, and the film is paused only after both, so a refusal
 * leaves the preview as it was. The work itself runs as a visit of `whileAway`, which ignores a
 * second tap while the first export is still going on.
 */
export async function tryExport(bloc: PreviewBloc): Promise<void> {
  const { templateId } = bloc.project.model.value
  Logger.addClickEventLog(LogConstant.kActionClickProductPhotoEditDone, { photo_id: templateId })
  if (!(await checkLogin())) return
  if (!checkRight('MAKE_TEMPLATE_VIDEO')) return
  const visit = () =>
    exportWhenReady(() => prepareExport(bloc), getString('vela_mv_preview_export_error'))
  // An export leaves the film unchanged, so a preview that the user had paused stays paused
  // afterwards. With the default it would start to play.
  await bloc.whileAway('_tryExport', 'failed to export', visit, { changesFilm: false })
}

/** Undefined if the video cannot be exported; the user has then been told why. */
async function prepareExport(bloc: PreviewBloc): Promise<PreparedExport | undefined> {
  const { project } = bloc
  const { width, height, timeOfUserPictures, timeOfCover } = project.model.value
  // The audit comes first, so that rejected photos end the export before fonts, an upload session
  // or a cover are fetched.
  if (await hasRejectedPhotos(bloc)) {
    showAuditFailedDialog()
    return undefined
  }
  if (!(await project.bringFonts())) showQToast('部分文字的字体未能加载，已使用其他字体')
  const sessionID = await requestUploadSession()
  if (sessionID === undefined) return undefined
  // The times are in seconds and `stills` gets milliseconds: with pictures at 1 and 3 seconds the
  // cover is taken at 1000. Without any user picture `timeOfCover` is used; a first time of 0
  // still counts, thanks to `??`.
  const [coverImage] = await project.stills([1000 * (timeOfUserPictures[0] ?? timeOfCover)])
  // Thrown rather than returned as undefined, since undefined means that the user already knows
  // the reason. `whileAway` reports errors that reach it.
  if (!coverImage) throw new Error('the video has no cover')
  return {
    type: ExportPageType.MV,
    projectWrapper: await withCover(project, coverImage),
    coverImage,
    coverSize: { width, height },
    sessionID,
  }
}

/** Templates that work on faces accept only photos that pass the audit. */
async function hasRejectedPhotos({ project, rejectedFiles }: PreviewBloc): Promise<boolean> {
  const model = project.model.value
  // Without such a feature no photo is sent to the audit, and `rejectedFiles` keeps its value.
  if (!model.features.some(({ name }) => name.startsWith('feature_face'))) return false
  const slots = slotsForUser(model)
  const { pass, failedPhotos } = await auditSlots(slots)
  // The audit names photos by their place in `slots`, so the same list must be used for both. With
  // `failedPhotos` of [1], the path of the second slot is stored; a slot without a file adds
  // nothing.
  rejectedFiles.value = failedPhotos.flatMap((place) => slots[place]?.replaceFile?.path ?? [])
  // If the photos could not be checked, the video may still be made.
  return !pass && failedPhotos.length > 0
}

async function withCover(project: ProjectBloc, cover: Uint8Array): Promise<VideoProjectWrapper> {
  const { templateId } = project.model.value
  // Saved first, because the project refers to the cover by its path, both in `coverModel` and in
  // `coverUrl`.
  const path = await saveTemplatePicture('TemplateCover', templateId, cover)
  const base = { assetId: getRandomID(), path }
  return changed(await project.update(), {
    coverModel: create(PMVideoCoverModelSchema, { base, coverTimeInSDK: 0 }),
    coverUrl: path,
  })
}
