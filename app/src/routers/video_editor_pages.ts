/** Opens the video editor and its pages. Each promise resolves when its page closes. */

import type { ExportPageType } from '#app/model/export_page_type.ts'
import type { PhotoGenerateScaleType } from '#app/model/photo_generate_scale_type.ts'
import { appNavigator } from '#app/routers/app_navigator.ts'
import type { Media } from '#proto/gen/media_pb.js'
import type { PMVideoSubtitleAssetModel } from '#proto/gen/saved_overlays_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

/** Opens the editor with a new project of these photos and films. */
export const openVideoEditor = (pickedMedia: readonly Media[], scaleType: PhotoGenerateScaleType) =>
  appNavigator.pushWithObjects('plumo://dock/video/editor', { pickedMedia, scaleType })

export const openVideoEditorFromDraft = (videoProjectWrapper: VideoProjectWrapper) =>
  appNavigator.pushWithObjects('plumo://dock/video/editor', { videoProjectWrapper })

/** Opens the page that edits the cover of the open project. */
export const openCover = () => appNavigator.pushNamed('plumo://dock/video/editorCover')

/** Resolves with the styled title, or with none if it was removed; nothing if the user cancels. */
export const openCoverStyles = (title: PMVideoSubtitleAssetModel | undefined) =>
  appNavigator.pushWithObjects<{ readonly title?: PMVideoSubtitleAssetModel | undefined }>(
    'plumo://dock/video/editorCoverAdd',
    { title },
  )

/** Resolves with the new text if the user has saved one. */
export async function openCoverText(title: string): Promise<string | undefined> {
  const info = await appNavigator.pushWithObjects<{ readonly title: string }>(
    'plumo://dock/video/editorCoverAddText',
    { initialInfo: { title } },
  )
  return info?.title
}

export interface PreparedExport {
  readonly type: ExportPageType
  readonly projectWrapper: VideoProjectWrapper
  /** An encoded picture. */
  readonly coverImage: Uint8Array | undefined
  readonly coverSize: { readonly width: number; readonly height: number }
  /** The server's token for the upload of the video. */
  readonly sessionID: string
  /** Called when the film is finished; templates have no draft. */
  readonly deleteDraft?: () => Promise<void>
}

export const openExport = (prepared: PreparedExport) =>
  appNavigator.pushWithObjects('plumo://dock/export', { ...prepared })
