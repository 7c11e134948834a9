/** Draws the texts of templates, alike for the screen and for the film. */

import type { MvEditorTextInfo } from '#app/pages/template/template_video/models/mv_editor_text_config.ts'
import { saveTemplatePicture } from '#app/pages/template/template_video/util/template_pictures.ts'
import { encodePicture } from '#app/pages/video_editor/sticker/plumo_text_draw_tool.ts'
import { downloadFont } from '#app/res_manager/font_res_manager.ts'
import { cssColor } from '#app/utils/hex_color_trans.ts'
import * as QLog from '#app/utils/q_log.ts'
import { drawText, layoutText } from '#toolkit/canvas_text.ts'

/** Milliseconds. Another font takes its place then. */
const fontPatience = 5000

/** Fulfils when the text can be drawn in its font, or will not be. */
export async function loadFontOf({ fontFamily, fontUrl }: MvEditorTextInfo): Promise<void> {
  if (!fontUrl) return
  const loaded = downloadFont(fontFamily, fontUrl).catch((error) => {
    QLog.w(`the font ${fontFamily} is missing: ${error}`, 'EditorTextTool')
  })
  await Promise.race([loaded, new Promise((resolve) => setTimeout(resolve, fontPatience))])
}

/** Gives the file with the picture. */
export async function drawTextPicture(info: MvEditorTextInfo): Promise<string> {
  await loadFontOf(info)
  const context = new OffscreenCanvas(info.width, info.height).getContext('2d')
  if (!context) throw new Error('there is no canvas to draw a text on')
  drawTextInfo(context, info)
  return saveTemplatePicture('TemplateText', info.id, await encodePicture(context.canvas))
}

/** In the middle of its box. What is too long for it gets smaller, or its end would be lost. */
export function drawTextInfo(
  context: CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D,
  { content, width, height, textAlign, fontFamily, fontSize, shadow, ...info }: MvEditorTextInfo,
): void {
  const font = { family: fontFamily, size: fontSize, weight: 900 }
  const layout = layoutText(content, font, Number.POSITIVE_INFINITY, textAlign)
  const line = info.strokeLine
  const textHeight = layout.lines.length * fontSize
  const scale = Math.min(1, width / (layout.width + line), height / (textHeight + line))
  const left = textAlign === 'center' ? (width / scale - layout.width) / 2 : line / 2
  const hasShadow = shadow.dx !== 0 || shadow.dy !== 0 || shadow.blur > 0
  context.save()
  context.scale(scale, scale)
  drawText(context, layout, left, (height / scale - layout.height) / 2, {
    color: cssColor(info.color),
    outline: { color: cssColor(info.strokeColor), width: line },
    ...(hasShadow && { shadow: { ...shadow, color: cssColor(shadow.color) } }),
  })
  context.restore()
}
