/*
 * Draws one template text onto a canvas of the text's own size. An effect starts loading the font,
 * while a layout effect clears the canvas and draws at once. The drawing runs again when the text,
 * its size or the value of `loadedFonts` changes, so a text drawn before its font arrived is drawn
 * anew afterwards.
 */
import { useEffect, useLayoutEffect, useRef } from 'react'
import type { MvEditorTextInfo } from '#app/pages/template/template_video/models/mv_editor_text_config.ts'
import {
  drawTextInfo,
  loadFontOf,
} from '#app/pages/template/template_video/util/editor_text_tool.ts'
import styles from '#app/pages/template/view/text_preview.module.css'
import { loadedFonts } from '#app/utils/font_res_manager.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** A text as the video shows it. */
export function TextPreview({ info }: { info: MvEditorTextInfo }) {
  const canvas = useRef<HTMLCanvasElement>(null)
  const fonts = useNotifier(loadedFonts)
  const { width, height } = info
  useEffect(() => unawaited(loadFontOf(info), 'loading the font of a template'), [info])
  // biome-ignore lint/correctness/useExhaustiveDependencies: redrawn when a font has loaded
  useLayoutEffect(() => {
    const context = canvas.current?.getContext('2d')
    if (!context) return
    context.clearRect(0, 0, width, height)
    drawTextInfo(context, info)
  }, [info, width, height, fonts])
  return <canvas ref={canvas} className={styles.text} width={width} height={height} />
}
