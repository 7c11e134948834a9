import {
  type StickerEdit,
  withContent,
} from '#app/pages/video_editor/project/stickers/sticker_edits.ts'
import { titlePartOf } from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import { openCoverText } from '#app/routers/video_editor_pages.ts'
import type { PMVideoSubtitleAssetModel } from '#proto/gen/saved_overlays_pb.js'

/** Lets the user write the title. Resolves with nothing if it does not change. */
export async function writeTitle(
  title: PMVideoSubtitleAssetModel,
): Promise<StickerEdit | undefined> {
  const text = await openCoverText(titlePartOf(title)?.content ?? '')
  return text === undefined ? undefined : withContent(text)
}
