/** Edits the texts of a template on pictures of the video. */

import { underLoadingDialog } from '#app/components/dialog/widget_progress_dialog.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import type { PreviewBloc } from '#app/pages/template/template_video/pages/preview/preview_bloc.ts'
import type { ProjectBloc } from '#app/pages/template/template_video/pages/project/project_bloc.ts'
import { openTemplateTexts } from '#app/routers/template_pages.ts'

/** A picture of the video at a time at which it shows texts. */
export interface TextPicture {
  /** Milliseconds. */
  readonly time: number
  readonly picture: Uint8Array
}

export async function textPictures(project: ProjectBloc): Promise<readonly TextPicture[]> {
  const { editableTexts } = project.model.value
  const times = [...new Set(editableTexts.map(({ timeStamp }) => timeStamp))]
  const stills = await project.stills(times)
  return times.flatMap((time, index) => {
    const picture = stills[index]
    return picture ? [{ time, picture }] : []
  })
}

/** Opens the page for the texts. The preview starts from the beginning afterwards. */
export const editTexts = (bloc: PreviewBloc) =>
  bloc.whileAway('_openEditTextPage', 'failed to edit text page', async () => {
    const { project, player } = bloc
    const pictures = await underLoadingDialog(() => textPictures(project))
    if (!pictures) return
    Logger.addClickEventLog(LogConstant.kActionClickProductPhotoEditDoing)
    await openTemplateTexts(project, pictures)
    player.seekTo(0)
  })
