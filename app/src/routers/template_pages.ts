/** Opens the pages of templates, and those on which a video is made from one. */

import type { MvInfo } from '#app/model/mv_info.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import type { MvAssetModel } from '#proto/gen/template_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

/** Shows templates one by one, from one of them on. */
export function openTemplates(mvInfos: readonly MvInfo[], indexInList: number): void {
  const opening = appNavigator.pushWithObjects('plumo://dock/mvList', { mvInfos, indexInList })
  unawaited(opening, 'opening templates')
}

/** Lies over the page below at once. */
export function openTemplatePreview(mvAssetModel: MvAssetModel): void {
  const opened = appNavigator.pushPage('plumo://dock/previewPage', { mvAssetModel })
  unawaited(opened, 'opening the preview of a template')
}
