/*
 * Checks the edits that dragging and pinching make to stickers. Both functions work out an edit
 * from one sticker, and the tests then apply it to another, equal one, as the app may apply it to
 * a newer state.
 */
import { create } from '@bufbuild/protobuf'
import { expect, test } from 'vitest'
import {
  moveSticker,
  resizeSticker,
} from '#app/pages/video_editor/project/stickers/sticker_edits.ts'
import {
  createDefaultSubtitleItem,
  createTextSubtitleItem,
  titlePartOf,
} from '#app/pages/video_editor/project/stickers/video_editor_sub_utils.ts'
import {
  PMSubtitleItemType,
  PMVideoSubtitleAssetModelSchema,
} from '#proto/gen/saved_overlays_pb.js'

const area = { width: 200, height: 400 }
/**
 * With this area, 10 pixels across are 0.05 of the width and 20 down are 0.05 of the height.
 */
const guides = { vertical: [0.5], horizontal: [0.25, 2 / 3] }
const sticker = (subtitleItem = createTextSubtitleItem()) =>
  create(PMVideoSubtitleAssetModelSchema, { subtitleItem, scale: 1, offset: { dx: 0.4, dy: 0.6 } })

test.each([
  { by: [10, -20], to: [0.45, 0.55], held: [] },
  { by: [18.2, 0], to: [0.5, 0.6], held: [0.5] },
  { by: [17.8, 0], to: [0.489, 0.6], held: [] },
  { by: [20, 25], to: [0.5, 2 / 3], held: [0.5, 2 / 3] },
  { by: [-500, 500], to: [0, 1], held: [] },
])('a sticker moved by $by comes to $to', ({ by: [dx = 0, dy = 0], to, held }) => {
  const moved = moveSticker(sticker(), { dx, dy }, area, guides)
  const { offset } = moved.edit(sticker())
  expect(offset?.dx).toBeCloseTo(to[0] ?? 0)
  expect(offset?.dy).toBeCloseTo(to[1] ?? 0)
  expect([moved.guides.x, moved.guides.y].filter((guide) => guide !== undefined)).toEqual(held)
})

test('two fingers resize the letters of a subtitle, or a whole title, within limits', () => {
  const title = sticker(createDefaultSubtitleItem({ type: PMSubtitleItemType.Effects }))
  const sizes = [0.1, 2, 10].map((factor) => {
    const subtitle = resizeSticker(sticker(), factor)(sticker())
    expect(subtitle.scale).toBe(1)
    return [titlePartOf(subtitle)?.textStyle?.fontSize, resizeSticker(title, factor)(title).scale]
  })
  // Font sizes stay between 3 and 100, scales of titles between 0.28 and 2.
  expect(sizes).toEqual([
    [3, 0.28],
    [42, 2],
    [100, 2],
  ])
})
