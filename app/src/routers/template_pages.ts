/** Opens the pages of templates, and those on which a video is made from one. */

import type { PagedList } from '#app/blocs/paged_list.ts'
import type { MvInfo } from '#app/model/mv_info.ts'
import type { MvEditorTextInfo } from '#app/pages/template/template_video/models/mv_editor_text_config.ts'
import type { TextPicture } from '#app/pages/template/template_video/pages/preview/text_actions.ts'
import type { ProjectBloc } from '#app/pages/template/template_video/pages/project/project_bloc.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import type { MvAssetModel } from '#proto/gen/template_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

/** Opens templates one below the other, at the given index. */
export function openTemplates(mvInfos: readonly MvInfo[], indexInList: number): void {
  const opening = appNavigator.pushWithObjects('plumo://dock/mvList', { mvInfos, indexInList })
  unawaited(opening, 'opening templates')
}

/** Opens a list of templates at the first one, even while the list is still loading. */
export function openTemplateList(list: PagedList<MvInfo>): void {
  const opening = appNavigator.pushWithObjects('plumo://dock/mvList', { list })
  unawaited(opening, 'opening a list of templates')
}

/** Opens the preview, which covers the page below at once. Resolves when it closes. */
export const openTemplatePreview = (mvAssetModel: MvAssetModel) =>
  appNavigator.pushPage('plumo://dock/previewPage', { mvAssetModel })

/** Opens the page that edits the texts of the project in place. */
export const openTemplateTexts = (project: ProjectBloc, pictures: readonly TextPicture[]) =>
  appNavigator.pushWithObjects('plumo://dock/preview/edittextPage', { project, pictures })

/** Opens the editor of one text, which closes when `save` has accepted the text. */
export const openTemplateTextEditor = (
  textInfo: MvEditorTextInfo,
  save: (changed: MvEditorTextInfo) => Promise<void>,
) => appNavigator.pushWithObjects('plumo://dock/mvEditTextPage', { textInfo, save })
