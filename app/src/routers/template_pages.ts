/** Opens the pages of templates, and those on which a video is made from one. */

import type { PagedList } from '#app/blocs/paged_list.ts'
import type { MvInfo } from '#app/model/mv_info.ts'
import type { MvEditorTextInfo } from '#app/pages/template/template_video/models/mv_editor_text_config.ts'
import type { TextPicture } from '#app/pages/template/template_video/pages/preview/text_actions.ts'
import type { ProjectBloc } from '#app/pages/template/template_video/pages/project/project_bloc.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import type { MvAssetModel } from '#proto/gen/template_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

/** Shows templates one by one, from one of them on. */
export function openTemplates(mvInfos: readonly MvInfo[], indexInList: number): void {
  const opening = appNavigator.pushWithObjects('plumo://dock/mvList', { mvInfos, indexInList })
  unawaited(opening, 'opening templates')
}

/** The same from the first one on, also where the list is still loading. */
export function openTemplateList(list: PagedList<MvInfo>): void {
  const opening = appNavigator.pushWithObjects('plumo://dock/mvList', { list })
  unawaited(opening, 'opening a list of templates')
}

/** Lies over the page below at once. Ends when the page closes. */
export const openTemplatePreview = (mvAssetModel: MvAssetModel) =>
  appNavigator.pushPage('plumo://dock/previewPage', { mvAssetModel })

/** Changes the texts of the project itself. */
export const openTemplateTexts = (project: ProjectBloc, pictures: readonly TextPicture[]) =>
  appNavigator.pushWithObjects('plumo://dock/preview/edittextPage', { project, pictures })

/** The page closes when `save` has taken what the user wants. */
export const openTemplateTextEditor = (
  textInfo: MvEditorTextInfo,
  save: (changed: MvEditorTextInfo) => Promise<void>,
) => appNavigator.pushWithObjects('plumo://dock/mvEditTextPage', { textInfo, save })
