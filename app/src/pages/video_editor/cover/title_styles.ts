/** The ten styles for the title of a cover. */

import {
  createDefaultSubtitleItem,
  createDefaultSubtitleItemPart,
  kHeaviest,
  type PartFields,
  rect,
} from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import { PMSubtitleItemType, type PMVideoSubtitleItem } from '#proto/gen/saved_overlays_pb.js'

/**
 * What sets one style apart; `createTitleItem` fills in the rest. A negative margin lets the
 * ornament and the box overlap, by 8 in `signin_orange`.
 */
interface TitleStyle {
  /** A picture above the text's box. */
  readonly ornament?: PartFields
  /** The distance from the ornament to the text's box. */
  readonly margin?: number
  readonly box: PartFields
  /**
   * The highest byte is the opacity and the others are the color, so 0 is fully transparent. Black
   * if left out.
   */
  readonly color?: number
  readonly fontFamily?: string
}

const size = (width: number, height: number) => ({ width, height })

const white = 0xffffffff
const black = 0xff000000

/**
 * Each key becomes the `stickerName` by which the page recognizes the style of a title, and is
 * also part of the picture paths, so it cannot be renamed alone. The order here is the order of
 * the buttons on the page.
 */
const styles: Readonly<Record<string, TitleStyle>> = {
  brush_black: {
    color: white,
    box: {
      defaultSize: size(175, 31),
      textRect: rect(15.5, 15.5, 15.5, 15.5),
      centerSliceRect: rect(15.5, 15.5, 16.5, 16.5),
      textAlign: 2,
      maxTextWidth: 144,
    },
  },
  bubble_blue: {
    box: {
      defaultSize: size(58, 65),
      textRect: rect(28, 22, 16, 32),
      centerSliceRect: rect(41, 28, 42, 29),
    },
  },
  /** A white block with transparent letters. */
  empty_white: {
    color: 0,
    box: {
      defaultSize: size(33, 33),
      textRect: rect(16, 10, 16, 10),
      onlyText: true,
      needCenterSlice: false,
      backColor: 0xebffffff,
    },
  },
  solid_gradient: {
    box: {
      defaultSize: size(45, 45),
      textRect: rect(16, 10, 28, 22),
      centerSliceRect: rect(16, 16, 17, 17),
    },
  },
  signin_orange: {
    ornament: { defaultSize: size(116, 42) },
    margin: -8,
    color: white,
    box: {
      defaultSize: size(33, 41),
      textRect: rect(16, 10, 16, 10),
      centerSliceRect: rect(16, 24, 17, 25),
    },
  },
  irregular_yellow: {
    ornament: { defaultSize: size(134, 36), displayIndex: 2 },
    margin: -5,
    box: {
      defaultSize: size(81, 33),
      displayIndex: 1,
      textRect: rect(40, 10, 40, 10),
      centerSliceRect: rect(41, 0, 42, 33),
    },
  },
  nickname_white: {
    ornament: { defaultSize: size(116, 52) },
    margin: -15,
    box: {
      defaultSize: size(57, 45),
      textRect: rect(28, 10, 28, 22),
      centerSliceRect: rect(28, 16, 29, 17),
    },
  },
  note_white: {
    fontFamily: 'Roboto',
    box: {
      defaultSize: size(62, 62),
      textRect: rect(30, 24, 30, 24),
      centerSliceRect: rect(29, 29, 30, 30),
    },
  },
  signin_white: {
    ornament: { defaultSize: size(168, 56) },
    color: white,
    box: {
      defaultSize: size(168, 33),
      textRect: rect(16, 10, 16, 10),
      centerSliceRect: rect(16, 16, 17, 17),
    },
  },
  paper_white: {
    box: {
      defaultSize: size(58, 57),
      textRect: rect(28, 10, 28, 20),
      centerSliceRect: rect(28, 24, 29, 25),
    },
  },
}

/** The styles for a cover that is shown with this width, in pixels. */
export const stickerList = (width: number): PMVideoSubtitleItem[] =>
  Object.entries(styles).map(([name, style]) => createTitleItem(name, style, width))

/**
 * Builds an item with one part, or with two if the style has an ornament. The defaults apply only
 * to fields that are left out: the color 0 of `empty_white` is kept and does not turn black.
 */
function createTitleItem(
  name: string,
  { ornament, margin = 0, box, color = black, fontFamily = 'SourceHanSansCN' }: TitleStyle,
  width: number,
): PMVideoSubtitleItem {
  // The pictures follow from the name: a style with an ornament has "-1" for the ornament and "-2"
  // for the box, while a style without one has a single picture with no suffix.
  const picture = `assets/images/video_editor_cover_sticker_${name}`
  // `box` is spread last so that a style can override what is set here. On a cover 360 wide the
  // text may be 0.57 * 360 = 205.2 wide, but `brush_black` keeps its own 144, and `empty_white`
  // turns `needCenterSlice` off.
  const title = createDefaultSubtitleItemPart({
    isTitle: true,
    defaultTitle: '双击修改文字',
    textStyle: { fontFamily, fontSize: 21, fontWeight: kHeaviest, color },
    maxTextWidth: 0.57 * width,
    needCenterSlice: true,
    imageSrc: `${picture}${ornament ? '-2' : ''}.png`,
    ...box,
  })
  // The ornament comes before the title in the list and shows no text, so the words of the item
  // are in the title's part alone.
  return createDefaultSubtitleItem({
    type: PMSubtitleItemType.Effects,
    stickerName: name,
    isLocal: true,
    iconName: `${picture}-icon.${name === 'note_white' ? 'webp' : 'png'}`,
    margin,
    itemPartList: ornament
      ? [
          createDefaultSubtitleItemPart({
            showText: false,
            imageSrc: `${picture}-1.png`,
            ...ornament,
          }),
          title,
        ]
      : [title],
  })
}
