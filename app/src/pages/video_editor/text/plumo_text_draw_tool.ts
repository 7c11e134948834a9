/** Renders subtitles and titles to canvases: for the screen, for covers and for films alike. */

import { isFieldSet } from '@bufbuild/protobuf'
import {
  kHandleMargin,
  layoutPartText,
} from '#app/pages/video_editor/project/stickers/sticker_layout.ts'
import {
  hasWords,
  isWritten,
} from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import { cssColor } from '#app/utils/hex_color_trans.ts'
import { changed } from '#proto/changed.ts'
import {
  type PMVideoSubtitleAssetModel,
  type PMVideoSubtitleItemPart,
  PMVideoSubtitleItemPartSchema,
} from '#proto/gen/saved_overlays_pb.js'
import type { Size } from '#proto/size.ts'
import { drawNineSlices } from '#toolkit/canvas_nine_slices.ts'
import { drawText } from '#toolkit/canvas_text.ts'

type Context = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D

/** The cache of decoded pictures, by path. It has no limit, since there are few. */
const images = new Map<string, ImageBitmap>()

/** Loads fonts and pictures ahead. Those that are missing are left out of the drawing. */
export async function loadImagesInModel({ subtitleItem }: PMVideoSubtitleAssetModel) {
  const parts = subtitleItem?.itemPartList ?? []
  await Promise.all(parts.filter(hasImage).map(({ imageSrc }) => loadImage(imageSrc)))
}

export const hasAllImages = ({ subtitleItem }: PMVideoSubtitleAssetModel): boolean =>
  (subtitleItem?.itemPartList ?? []).every((part) => !hasImage(part) || images.has(part.imageSrc))

const hasImage = (part: PMVideoSubtitleItemPart) =>
  !part.onlyText && isFieldSet(part, PMVideoSubtitleItemPartSchema.field.onlyText)

async function loadImage(path: string): Promise<void> {
  if (images.has(path)) return
  const file = await fetch(path)
  if (!file.ok) throw new Error(`the app has no picture ${path}`)
  images.set(path, await createImageBitmap(await file.blob()))
}

/**
 * Removes the layers for a text that the user has not written, since only the editor shows their
 * placeholders. Without a title nothing is left: an ornament alone says nothing.
 */
const withoutPlaceholders = (model: PMVideoSubtitleAssetModel): PMVideoSubtitleAssetModel =>
  changed(model, {
    subtitleItem:
      model.subtitleItem &&
      changed(model.subtitleItem, {
        itemPartList: model.subtitleItem.itemPartList.filter(
          (part) => hasWords(model) && (!part.showText || isWritten(part)),
        ),
      }),
  })

/**
 * Draws the sticker in a frame of that size. `scale` is the number of its pixels in one of the
 * screen.
 */
export async function drawModelInFrame(
  model: PMVideoSubtitleAssetModel,
  { width, height }: Size,
  scale: number,
): Promise<OffscreenCanvas> {
  await loadImagesInModel(model)
  const context = contextOf(width, height)
  const { dx, dy } = model.offset ?? { dx: 0.5, dy: 0.5 }
  context.translate(dx * width, dy * height)
  context.scale(scale * model.scale, scale * model.scale)
  const box = model.displaySize ?? { width: 0, height: 0 }
  context.translate(-box.width / 2, -box.height / 2)
  drawModelInBox(context, withoutPlaceholders(model))
  return context.canvas
}

/** Draws only the sticker, as PNG; with `staticSize` in the size of the whole model. */
export async function createTextImageWithModel(
  model: PMVideoSubtitleAssetModel,
  { staticSize = false } = {},
): Promise<Uint8Array> {
  await loadImagesInModel(model)
  const { scale, displaySize, subtitleItem } = model
  const { width = 0, height = 0 } = displaySize ?? {}
  const { left = 0, top = 0, right = 0, bottom = 0 } = subtitleItem?.contentRect ?? {}
  const context = staticSize
    ? contextOf(width, height)
    : contextOf(
        (width - 2 * kHandleMargin - left - right) * scale,
        (height - 2 * kHandleMargin - top - bottom) * scale,
      )
  context.scale(scale, scale)
  drawModel(context, withoutPlaceholders(model))
  return encodePicture(context.canvas)
}

export async function encodePicture(canvas: OffscreenCanvas): Promise<Uint8Array> {
  return new Uint8Array(await (await canvas.convertToBlob()).arrayBuffer())
}

function contextOf(width: number, height: number): OffscreenCanvasRenderingContext2D {
  const context = new OffscreenCanvas(Math.trunc(width), Math.trunc(height)).getContext('2d', {
    willReadFrequently: true,
  })
  if (!context) throw new Error('there is no canvas to draw on')
  return context
}

/** Draws the sticker in its box, which includes the margin for the handles. */
export function drawModelInBox(context: Context, model: PMVideoSubtitleAssetModel): void {
  const { left = 0, top = 0 } = model.subtitleItem?.contentRect ?? {}
  context.translate(kHandleMargin + left, kHandleMargin + top)
  drawModel(context, model)
}

/** In z-order: later parts cover earlier ones. */
function drawModel(context: Context, { subtitleItem }: PMVideoSubtitleAssetModel): void {
  const parts = subtitleItem?.itemPartList ?? []
  for (const part of parts.toSorted((one, other) => one.displayIndex - other.displayIndex)) {
    drawImageOfPart(context, part)
    if (part.showText) drawTextOfPart(context, part)
  }
}

function drawImageOfPart(context: Context, part: PMVideoSubtitleItemPart): void {
  const image = hasImage(part) && images.get(part.imageSrc)
  const { displayRect, defaultSize, centerSliceRect } = part
  if (!image || !displayRect) return
  const { left, top, right, bottom } = displayRect
  const place = { x: left, y: top, width: right - left, height: bottom - top }
  if (part.needCenterSlice && centerSliceRect && place.width >= (defaultSize?.width ?? 0)) {
    // The files have a higher resolution than the style, in whose pixels the slice is given.
    const scale = defaultSize?.width ? defaultSize.width / image.width : 1
    drawNineSlices(context, image, scale, centerSliceRect, place)
  } else context.drawImage(image, place.x, place.y, place.width, place.height)
}

function drawTextOfPart(context: Context, part: PMVideoSubtitleItemPart): void {
  const { textStyle, textRect, textShadow, paintOffset, displayRect } = part
  const { left = 0, top = 0, right = 0, bottom = 0 } = displayRect ?? {}
  const block = [left, top, right - left, bottom - top] as const
  const isCutOut = isFieldSet(part, PMVideoSubtitleItemPartSchema.field.backColor)
  if (isCutOut) context.clearRect(...block)
  const alpha = Math.round(255 * part.fontAlpha)
  const opaque = (color: number) => cssColor(((color & 0xffffff) | (alpha << 24)) >>> 0)
  drawText(
    context,
    layoutPartText(part),
    left + (textRect?.left ?? 0) + (paintOffset?.dx ?? 0),
    top + (textRect?.top ?? 0) + (paintOffset?.dy ?? 0),
    {
      color: opaque(textStyle?.color ?? 0),
      outline: { color: opaque(part.borderColor), width: part.borderWidth },
      shadow: textShadow && {
        color: cssColor(textShadow.color),
        dx: textShadow.offsetX,
        dy: textShadow.offsetY,
        blur: textShadow.blurRadius,
      },
    },
  )
  if (!isCutOut) return
  context.save()
  context.globalCompositeOperation = 'xor'
  context.fillStyle = cssColor(part.backColor)
  context.fillRect(...block)
  context.restore()
}
