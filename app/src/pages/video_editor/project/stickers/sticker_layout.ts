/** The text layout of subtitles and titles, and the sizes of the layers around them. */

import { create, isFieldSet } from '@bufbuild/protobuf'
import {
  findSubTitlePartData,
  findTitlePartData,
  getDisplayText,
} from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import { changed } from '#proto/changed.ts'
import {
  PMOffsetSchema,
  PMRectSchema,
  PMSizeSchema,
  PMTextStyleSchema,
  type PMVideoSubtitleAssetModel,
  PMVideoSubtitleAssetModelSchema,
  type PMVideoSubtitleItem,
  type PMVideoSubtitleItemPart,
  PMVideoSubtitleItemPartSchema,
} from '#proto/gen/saved_overlays_pb.js'
import { layoutText, type TextLayout } from '#toolkit/canvas_text.ts'

/** The margin on every side of a text, for its handles. */
export const kHandleMargin = 10

const noTextStyle = create(PMTextStyleSchema)
const noRect = create(PMRectSchema)
const noSize = create(PMSizeSchema)

/** The numbers of alignments in saved projects. Any other number aligns to the left. */
const alignments = new Map([
  [1, 'right'],
  [2, 'center'],
  [5, 'right'],
] as const)

/** Lays out a text in lines, which are the same on the screen, on the cover and in the film. */
export function layoutPartText(part: PMVideoSubtitleItemPart): TextLayout {
  const text = getDisplayText(part)
  const style = part.textStyle ?? noTextStyle
  const font = {
    family: style.fontFamily,
    size: part.staticFontSize ? style.fontSize : fontSize(text, style.fontSize),
    weight: 100 * (style.fontWeight + 1),
  }
  return layoutText(text, font, part.maxTextWidth, alignments.get(part.textAlign as 1) ?? 'left')
}

/** Font sizes by the least number of characters, the longest texts first. */
const fontSizes = [
  [8, 19],
  [6, 20],
  [5, 24],
  [4, 27],
  [3, 34],
  [2, 40],
  [1, 51],
  [0, 20],
] as const

/** The font size of a title, by its length. Only long titles have the size of their style. */
function fontSize(text: string, styleSize: number): number {
  if (text.length >= 92) return styleSize
  return fontSizes.find(([length]) => text.length >= length)?.[1] ?? styleSize
}

/** A new subtitle or title. Texts and position are taken from `sourceModel`, if there is one. */
export function createDefaultSubtitleAssetModel({
  item,
  sourceModel,
}: {
  readonly item?: PMVideoSubtitleItem
  readonly sourceModel?: PMVideoSubtitleAssetModel | undefined
} = {}): PMVideoSubtitleAssetModel {
  const sourceItem = sourceModel?.subtitleItem
  return updateDisplaySize(
    create(PMVideoSubtitleAssetModelSchema, {
      isHideInPreview: true,
      scale: sourceModel?.scale ?? 1,
      offset: sourceModel?.offset ?? { dx: 0.5, dy: 0.5 },
      subtitleItem: item && sourceItem ? withTextsOf(sourceItem, item) : item,
    }),
  )
}

function withTextsOf(source: PMVideoSubtitleItem, item: PMVideoSubtitleItem): PMVideoSubtitleItem {
  const contents = new Map(
    [findTitlePartData, findSubTitlePartData].map((find) => [
      find(item.itemPartList),
      find(source.itemPartList)?.content,
    ]),
  )
  return changed(item, {
    itemPartList: item.itemPartList.map((part) =>
      contents.get(part) === undefined ? part : changed(part, { content: contents.get(part) }),
    ),
  })
}

/** Must be called after every change of texts or style, and when fonts have loaded. */
export function updateDisplaySize(model: PMVideoSubtitleAssetModel): PMVideoSubtitleAssetModel {
  const { subtitleItem } = model
  const { left, top, right, bottom } = subtitleItem?.contentRect ?? noRect
  let widest = 0
  let end = 0
  const itemPartList = subtitleItem?.itemPartList.map((part, index) => {
    const sized = updateSubtitleItemPartDisplaySize(part)
    const { width, height } = sized.displaySize ?? noSize
    const start = index === 0 ? 0 : end + subtitleItem.margin
    end = start + height
    widest = Math.max(widest, width)
    const displayRect = create(PMRectSchema, { left: 0, top: start, right: width, bottom: end })
    return changed(sized, { displayRect })
  })
  return changed(model, {
    displaySize: create(PMSizeSchema, {
      width: left + right + 2 * kHandleMargin + widest,
      height: top + bottom + 2 * kHandleMargin + end,
    }),
    subtitleItem: subtitleItem && changed(subtitleItem, { itemPartList }),
  })
}

/** A centred text that is smaller than its layer is placed in the middle of it. */
function updateSubtitleItemPartDisplaySize(part: PMVideoSubtitleItemPart): PMVideoSubtitleItemPart {
  const least = part.defaultSize ?? noSize
  if (!part.showText) return changed(part, { displaySize: least })
  const { left, top, right, bottom } = part.textRect ?? noRect
  const text = layoutPartText(part)
  const width = left + right + text.width
  const height = top + bottom + text.height
  const { fontSize: styleSize } = part.textStyle ?? noTextStyle
  const isCentred =
    part.textAlign === 2 ||
    part.oneLineAlign === 2 ||
    (isFieldSet(part, PMVideoSubtitleItemPartSchema.field.oneLineAlign) && height < 2 * styleSize)
  return changed(part, {
    paintOffset: create(PMOffsetSchema, {
      dx: isCentred ? Math.max(0, (least.width - width) / 2) : 0,
      dy: Math.max(0, (least.height - height) / 2),
    }),
    displaySize: create(PMSizeSchema, {
      width: Math.max(width, least.width),
      height: Math.max(height, least.height),
    }),
  })
}
