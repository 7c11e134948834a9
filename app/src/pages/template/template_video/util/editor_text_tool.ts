/** Draws the texts of templates, for the screen and for the film alike. */

import type { MvEditorTextInfo } from '#app/pages/template/template_video/models/mv_editor_text_config.ts'
import { saveTemplatePicture } from '#app/pages/template/template_video/util/template_pictures.ts'
import { encodePicture } from '#app/pages/video_editor/text/plumo_text_draw_tool.ts'
import { downloadFont } from '#app/utils/font_res_manager.ts'
import { cssColor } from '#app/utils/hex_color_trans.ts'
import * as QLog from '#app/utils/q_log.ts'
import { fontFiles } from '#platform/fonts.ts'
import { drawText, layoutText, type TextLayout } from '#toolkit/canvas_text.ts'

/** Milliseconds to wait for a font, before another one is used until it has come. */
const fontPatience = 5000

/** Pixels by which letters may lie above or below the place that was measured for them. */
const rounding = 1

/** Resolves when the font has loaded, or has failed or taken too long. */
export async function loadFontOf({ fontFamily, fontUrl }: MvEditorTextInfo): Promise<void> {
  if (!fontUrl) return
  const loaded = downloadFont(fontFamily, fontUrl).catch((error) => {
    QLog.w(`the font ${fontFamily} is missing: ${error}`, 'EditorTextTool')
  })
  await Promise.race([loaded, new Promise((resolve) => setTimeout(resolve, fontPatience))])
}

export const hasFontOf = ({ fontFamily, fontUrl }: MvEditorTextInfo): boolean =>
  !fontUrl || fontFiles.has(fontFamily)

/** Draws the text into a file, and resolves with its path. */
export async function drawTextPicture(info: MvEditorTextInfo): Promise<string> {
  const context = new OffscreenCanvas(info.width, info.height).getContext('2d')
  if (!context) throw new Error('there is no canvas to draw a text on')
  drawTextInfo(context, info)
  return saveTemplatePicture('TemplateText', info.id, await encodePicture(context.canvas))
}

/** Draws the text in the middle of its box, or as near to it as shows all of its letters. */
export function drawTextInfo(
  context: CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D,
  { content, width, height, textAlign, fontFamily, fontSize, shadow, ...info }: MvEditorTextInfo,
): void {
  const font = { family: fontFamily, size: fontSize, weight: 900 }
  const line = info.strokeLine
  const box = { width, height: height - 2 * rounding, line }
  const { layout, scale } = fitText(box, (maxWidth) =>
    layoutText(content, font, maxWidth, textAlign),
  )
  const left = textAlign === 'center' ? (width / scale - layout.width) / 2 : line / 2
  const middle = (box.height / scale - layout.height) / 2
  const highest = line / 2 - layout.ink.top
  const lowest = box.height / scale - line / 2 - layout.ink.bottom
  const top = Math.min(Math.max(middle, highest), lowest)
  const hasShadow = shadow.dx !== 0 || shadow.dy !== 0 || shadow.blur > 0
  context.save()
  context.translate(0, rounding)
  context.scale(scale, scale)
  drawText(context, layout, left, top, {
    color: cssColor(info.color),
    outline: { color: cssColor(info.strokeColor), width: line },
    shadow: hasShadow ? { ...shadow, color: cssColor(shadow.color) } : undefined,
  })
  context.restore()
}

interface Box {
  readonly width: number
  readonly height: number
  /** The width of the outline, which also takes up space. */
  readonly line: number
}

/**
 * Shrinks a text that is too long for its box, with the line breaks that allow the largest letters.
 */
function fitText({ width, height, line }: Box, layOut: (maxWidth: number) => TextLayout) {
  const tryWidth = (maxWidth: number) => {
    const layout = layOut(maxWidth)
    const { top, bottom } = layout.ink
    const scale = Math.min(1, width / (layout.width + line), height / (bottom - top + line))
    return { layout, scale }
  }
  let best = tryWidth(Number.POSITIVE_INFINITY)
  const { width: length, font } = best.layout
  for (let lines = 2; best.scale < 1; lines++) {
    const next = tryWidth(length / lines + font.size)
    if (next.scale <= best.scale) break
    best = next
  }
  return best
}
