/*
 * Changes subtitles in place in their list, either one through a function of the caller or all of
 * them through a copied style. Both build the new project with `changed` alone and do not run
 * updateData.
 */
import { assetIdOf, findById } from '#app/pages/video_editor/project/project_element.ts'
import type { StickerEdit } from '#app/pages/video_editor/project/stickers/sticker_edits.ts'
import {
  titlePartOf,
  withTitlePart,
} from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import { changed } from '#proto/changed.ts'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'

export const changeSubtitle = (
  project: VideoProjectWrapper,
  id: bigint,
  edit: StickerEdit,
): VideoProjectWrapper =>
  changed(project, {
    subtitleAssets: project.subtitleAssets.map((subtitle) =>
      assetIdOf(subtitle) === id ? edit(subtitle) : subtitle,
    ),
  })

/** Applies the style of one subtitle to all. They keep their texts and places. */
export function applySubtitleStyle(project: VideoProjectWrapper, id: bigint): VideoProjectWrapper {
  // An unknown id, or a subtitle without a title part, gives back the same project.
  const subtitle = findById(project.subtitleAssets, id)
  const model = subtitle && titlePartOf(subtitle)
  if (!model) return project
  // These four fields are all that is copied, so each title keeps its other fields.
  const { textStyle, fontAlpha, borderColor, borderWidth } = model
  return changed(project, {
    subtitleAssets: project.subtitleAssets.map((other) =>
      withTitlePart(other, (title) =>
        changed(title, { textStyle, fontAlpha, borderColor, borderWidth }),
      ),
    ),
  })
}
