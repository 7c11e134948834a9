/** Moves and resizes subtitles and titles, with snapping to guides. */

import { create } from '@bufbuild/protobuf'
import {
  titlePartOf,
  withTitlePart,
} from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import { changed } from '#proto/changed.ts'
import {
  PMOffsetSchema,
  PMSubtitleItemType,
  PMTextStyleSchema,
  type PMVideoSubtitleAssetModel,
} from '#proto/gen/saved_overlays_pb.js'
import type { Size } from '#proto/size.ts'

/**
 * Changes only what the user has changed, so that it can also be applied to a newer state of the
 * same sticker.
 */
export type StickerEdit = (sticker: PMVideoSubtitleAssetModel) => PMVideoSubtitleAssetModel

/** The guides to which stickers snap, in fractions of the frame. */
export interface Guides {
  readonly vertical: readonly number[]
  readonly horizontal: readonly number[]
}

/** The snapping distance. */
const kSnapDistance = 0.01

/**
 * `dx` and `dy` are pixels of an area of that size. Returns also the guides that the sticker snaps
 * to.
 */
export function moveSticker(
  { offset }: PMVideoSubtitleAssetModel,
  { dx, dy }: { readonly dx: number; readonly dy: number },
  { width, height }: Size,
  { vertical, horizontal }: Guides,
) {
  const x = share((offset?.dx ?? 0.5) + dx / width)
  const y = share((offset?.dy ?? 0.5) + dy / height)
  const guides = { x: nearestGuide(x, vertical), y: nearestGuide(y, horizontal) }
  const moved = create(PMOffsetSchema, { dx: guides.x ?? x, dy: guides.y ?? y })
  const edit: StickerEdit = (sticker) => changed(sticker, { offset: moved })
  return { edit, guides }
}

const share = (value: number) => Math.min(Math.max(value, 0), 1)

const nearestGuide = (position: number, guides: readonly number[]) =>
  guides.find((guide) => Math.abs(guide - position) < kSnapDistance)

/**
 * Scales a sticker. For plain subtitles this changes the font size, so that their lines wrap anew.
 */
export function resizeSticker(before: PMVideoSubtitleAssetModel, factor: number): StickerEdit {
  if (before.subtitleItem?.type === PMSubtitleItemType.NormalText) {
    const { fontSize = 0 } = titlePartOf(before)?.textStyle ?? {}
    return withFontSize(Math.min(Math.max(fontSize * factor, 3), 100))
  }
  const scale = Math.min(Math.max(before.scale * factor, 0.28), 2)
  return (sticker) => changed(sticker, { scale })
}

/** The style of a text. Colours are ARGB; lengths are logical pixels. */
export interface Letters {
  readonly fontSize: number
  readonly color: number
  readonly fontAlpha: number
  readonly borderColor: number
  readonly borderWidth: number
}

export const withLetters =
  ({ fontSize, color, ...fields }: Letters): StickerEdit =>
  (sticker) =>
    withTitlePart(sticker, (title) =>
      changed(title, {
        ...fields,
        textStyle: changed(title.textStyle ?? create(PMTextStyleSchema), { fontSize, color }),
      }),
    )

const withFontSize =
  (fontSize: number): StickerEdit =>
  (sticker) =>
    withTitlePart(sticker, (title) =>
      changed(title, {
        textStyle: changed(title.textStyle ?? create(PMTextStyleSchema), { fontSize }),
      }),
    )

export const withContent =
  (content: string): StickerEdit =>
  (sticker) =>
    withTitlePart(sticker, (title) => changed(title, { content }))
