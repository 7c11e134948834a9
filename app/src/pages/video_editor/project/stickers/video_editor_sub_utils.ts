/**
 * The parts of subtitles and of the titles of covers: layers from top to bottom, each with a
 * picture, a text or both. Lengths are logical pixels of the screen.
 */

import { create, type MessageInitShape, type MessageShape } from '@bufbuild/protobuf'
import { changed } from '#proto/changed.ts'
import {
  PMOrientation,
  PMSubtitleItemType,
  type PMVideoSubtitleAssetModel,
  type PMVideoSubtitleItem,
  type PMVideoSubtitleItemPart,
  PMVideoSubtitleItemPartSchema,
  PMVideoSubtitleItemSchema,
} from '#proto/gen/saved_overlays_pb.js'

export const rect = (left: number, top: number, right: number, bottom: number) => ({
  left,
  top,
  right,
  bottom,
})

/** The weight 900, as saved projects number it. */
export const kHeaviest = 8

type PartSchema = typeof PMVideoSubtitleItemPartSchema
type ItemSchema = typeof PMVideoSubtitleItemSchema
export type PartFields = Exclude<MessageInitShape<PartSchema>, MessageShape<PartSchema>>
type ItemFields = Exclude<MessageInitShape<ItemSchema>, MessageShape<ItemSchema>>

export const createDefaultSubtitleItemPart = (fields: PartFields = {}): PMVideoSubtitleItemPart =>
  create(PMVideoSubtitleItemPartSchema, {
    displayIndex: 0,
    defaultSize: { width: 0, height: 0 },
    showText: true,
    isTitle: false,
    isSubTitle: false,
    staticFontSize: false,
    onlyText: false,
    needCenterSlice: false,
    fontAlpha: 1,
    defaultTitle: '默认文案',
    textStyle: { fontSize: 21, fontWeight: 3, color: 0xff000000 },
    textRect: rect(0, 0, 0, 0),
    centerSliceRect: rect(0, 0, 0, 0),
    textAlign: 0,
    maxTextWidth: 100,
    imageSrc: 'assets/images/video_editor_cover_sticker_bubble_blue.png',
    ...fields,
  })

export const createDefaultSubtitleItem = (fields: ItemFields = {}): PMVideoSubtitleItem =>
  create(PMVideoSubtitleItemSchema, {
    contentRect: rect(10, 10, 10, 10),
    margin: 0,
    displayOrientation: PMOrientation.Vertical,
    ...fields,
  })

/** A new subtitle: white letters without a picture. */
export const createTextSubtitleItem = (): PMVideoSubtitleItem =>
  createDefaultSubtitleItem({
    type: PMSubtitleItemType.NormalText,
    stickerId: 'textSticker',
    stickerName: 'textSticker',
    iconName: 'assets/images/video_editor_cover_sticker_empty_white-icon.png',
    isLocal: true,
    contentRect: rect(5, 1, 5, 1),
    itemPartList: [
      createDefaultSubtitleItemPart({
        defaultSize: { width: 32, height: 20 },
        defaultTitle: '请输入文字内容',
        isTitle: true,
        onlyText: true,
        staticFontSize: true,
        maxTextWidth: 200,
        oneLineAlign: 2,
        textStyle: {
          fontFamily: 'SourceHanSansCN',
          fontSize: 21,
          fontWeight: kHeaviest,
          color: 0xfffcfcfe,
        },
        textShadow: { color: 0x33000000, offsetX: 0, offsetY: 2, blurRadius: 3 },
        borderColor: 0,
        borderWidth: 0,
      }),
    ],
  })

type Parts = readonly PMVideoSubtitleItemPart[]

/** The part with the user's text. */
export const findTitlePartData = (parts: Parts) => parts.findLast(({ isTitle }) => isTitle)

export const findSubTitlePartData = (parts: Parts) => parts.findLast(({ isSubTitle }) => isSubTitle)

export const titlePartOf = ({ subtitleItem }: PMVideoSubtitleAssetModel) =>
  findTitlePartData(subtitleItem?.itemPartList ?? [])

/** Changes fields of the title part. Returns the same model if it has none. */
export function withTitlePart(
  model: PMVideoSubtitleAssetModel,
  change: (title: PMVideoSubtitleItemPart) => PMVideoSubtitleItemPart,
): PMVideoSubtitleAssetModel {
  const { subtitleItem } = model
  const title = titlePartOf(model)
  if (!subtitleItem || !title) return model
  const itemPartList = subtitleItem.itemPartList.map((part) =>
    part === title ? change(part) : part,
  )
  return changed(model, { subtitleItem: changed(subtitleItem, { itemPartList }) })
}

/**
 * Whether the user has written the text. Otherwise the editor shows a placeholder, and films and
 * covers go without this layer.
 */
export const isWritten = ({ content }: PMVideoSubtitleItemPart): boolean => content.trim() !== ''

export function hasWords(model: PMVideoSubtitleAssetModel): boolean {
  const title = titlePartOf(model)
  return title !== undefined && isWritten(title)
}

export const getDisplayText = (part: PMVideoSubtitleItemPart) =>
  isWritten(part) ? part.content : part.defaultTitle
