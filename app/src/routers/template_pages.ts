/** Opens the pages on which a video is made from a template. */

import { appNavigator } from '#app/routers/app_navigator.ts'
import type { MvAssetModel } from '#proto/gen/template_pb.js'
import { unawaited } from '#toolkit/unawaited.ts'

/** Lies over the page below at once. */
export function openTemplatePreview(mvAssetModel: MvAssetModel): void {
  const opened = appNavigator.pushPage('plumo://dock/previewPage', { mvAssetModel })
  unawaited(opened, 'opening the preview of a template')
}
