/** A text with an outline, as the editor draws it and as the browser does. */

import styles from '#app/pages/ui_gallery/demos/standard_border_page.module.css'
import { GalleryPage } from '#app/pages/ui_gallery/gallery_page.tsx'
import { createDefaultSubtitleAssetModel } from '#app/pages/video_editor/project/stickers/sticker_layout.ts'
import {
  createDefaultSubtitleItem,
  createDefaultSubtitleItemPart,
} from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import { drawModelInBox } from '#app/pages/video_editor/text/plumo_text_draw_tool.ts'
import { PMSubtitleItemType, type PMVideoSubtitleAssetModel } from '#proto/gen/saved_overlays_pb.js'

/**
 * Shared by the canvas, its accessible label and the paragraph, so that both renderings show the
 * same text.
 */
const content = 'Greetings, planet!'

/**
 * Builds a model with a single text part. The infinite maximum width sets no limit at which the
 * line would have to wrap.
 */
const createModel = () =>
  createDefaultSubtitleAssetModel({
    item: createDefaultSubtitleItem({
      type: PMSubtitleItemType.NormalText,
      isLocal: true,
      itemPartList: [
        createDefaultSubtitleItemPart({
          content,
          maxTextWidth: Number.POSITIVE_INFINITY,
          isTitle: true,
          textAlign: 0,
          textStyle: { fontSize: 40, fontWeight: 4, color: 0xffe0e0e0 },
          onlyText: true,
          staticFontSize: true,
          borderColor: 0xff1976d2,
          borderWidth: 6,
          fontAlpha: 0.8,
        }),
      ],
    }),
  })

export const StandardBorderPage = () => (
  <GalleryPage title="UI规范 tab">
    <PMTextDrawWidget model={createModel()} />
    <p className={styles.text}>{content}</p>
  </GalleryPage>
)

/**
 * Draws the model on a canvas whose CSS size is the model's display size, while its pixel size
 * follows the screen. A width of 200 at a device pixel ratio of 2 gives 400 pixels, which keeps
 * the outline sharp.
 */
function PMTextDrawWidget({ model }: { model: PMVideoSubtitleAssetModel }) {
  const { width = 0, height = 0 } = model.displaySize ?? {}
  // React calls this with null when the canvas goes away, hence the check. Being a new function on
  // each render, it also draws again after each one.
  const draw = (canvas: HTMLCanvasElement | null) => {
    const context = canvas?.getContext('2d')
    if (!canvas || !context) return
    canvas.width = width * devicePixelRatio
    canvas.height = height * devicePixelRatio
    // Must follow the two size assignments, because setting a canvas size clears it and resets its
    // transform. That reset also keeps the scale from adding up when the same canvas is drawn
    // again.
    context.scale(devicePixelRatio, devicePixelRatio)
    drawModelInBox(context, model)
  }
  return <canvas ref={draw} role="img" aria-label={content} style={{ width, height }} />
}
