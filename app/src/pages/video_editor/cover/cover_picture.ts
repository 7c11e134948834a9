/*
 * Renders a title over a video frame and encodes the result. The title goes first, onto a canvas
 * of the requested size, and the frame is painted beneath it afterwards.
 */
import { videoDisplaySize } from '#app/pages/video_editor/cover/video_editor_cover_tool.ts'
import { updateDisplaySize } from '#app/pages/video_editor/project/stickers/sticker_layout.ts'
import {
  drawModelInFrame,
  encodePicture,
} from '#app/pages/video_editor/text/plumo_text_draw_tool.ts'
import type { PMVideoSubtitleAssetModel } from '#proto/gen/saved_overlays_pb.js'
import type { Size } from '#proto/size.ts'

/**
 * Draws the title onto an encoded frame, as the cover's pages show it. Resolves with a PNG of that
 * size.
 */
export async function drawStickerToCover(
  title: PMVideoSubtitleAssetModel,
  frame: Uint8Array,
  size: Size,
): Promise<Uint8Array> {
  // The title is laid out for the cover's pages, so a 1080 pixel wide picture shown 360 wide draws
  // it at scale 3.
  const scale = size.width / videoDisplaySize(size).width
  const canvas = await drawModelInFrame(updateDisplaySize(title), size, scale)
  const picture = await createImageBitmap(new Blob([new Uint8Array(frame)]))
  const context = canvas.getContext('2d')
  if (!context) throw new Error('there is no canvas to draw on')
  context.resetTransform()
  // Puts the frame behind the title that is already drawn.
  context.globalCompositeOperation = 'destination-over'
  context.drawImage(picture, 0, 0, size.width, size.height)
  picture.close()
  return encodePicture(canvas)
}
