import { saveCoverToLocal } from '#app/pages/media/video_editor_res_utils.ts'
import { frameSizeOnScreen, shapeOf } from '#app/pages/video_editor/project/edits/change_shape.ts'
import { withBase } from '#app/pages/video_editor/project/project_element.ts'
import { updateDisplaySize } from '#app/pages/video_editor/project/stickers/sticker_layout.ts'
import { hasWords } from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import {
  drawModelInFrame,
  encodePicture,
} from '#app/pages/video_editor/text/plumo_text_draw_tool.ts'
import { getRandomID } from '#packages/bq_video_render/index.ts'
import { changed } from '#proto/changed.ts'
import type { PMVideoSubtitleAssetModel } from '#proto/gen/saved_overlays_pb.js'
import type { VideoProjectWrapper } from '#proto/gen/saved_project_pb.js'
import { phoneScreen, upright } from '#toolkit/screen.ts'

/**
 * Draws the subtitles for an export: each becomes a picture of the whole frame, and is no longer
 * drawn by the app. Those without a text are left out. The result must not replace the project that
 * is being edited.
 */
export async function withSubtitlePictures(
  project: VideoProjectWrapper,
): Promise<VideoProjectWrapper> {
  const subtitleAssets: PMVideoSubtitleAssetModel[] = []
  const written = project.subtitleAssets.filter(hasWords)
  for (let done = 0; done < written.length; done += kAtOnce) {
    const next = written.slice(done, done + kAtOnce)
    subtitleAssets.push(...(await Promise.all(next.map((it) => withPicture(it, project)))))
  }
  return changed(project, { subtitleAssets })
}

/**
 * The number of pictures that are drawn at the same time: each needs the memory of a whole frame.
 */
const kAtOnce = 6

async function withPicture(
  subtitle: PMVideoSubtitleAssetModel,
  project: VideoProjectWrapper,
): Promise<PMVideoSubtitleAssetModel> {
  const assetId = getRandomID()
  const picture = await drawSubtitle(subtitle, project)
  const path = await saveCoverToLocal(picture, assetId, project.projectId)
  return changed(withBase(subtitle, { assetId, path }), { isHideInPreview: false })
}

async function drawSubtitle(
  subtitle: PMVideoSubtitleAssetModel,
  project: VideoProjectWrapper,
): Promise<Uint8Array> {
  const frame = { width: project.videoWidth, height: project.videoHeight }
  const onScreen = frameSizeOnScreen(shapeOf(project), upright(phoneScreen.value).width)
  return encodePicture(
    await drawModelInFrame(updateDisplaySize(subtitle), frame, frame.width / onScreen.width),
  )
}
