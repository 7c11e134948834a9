/*
 * Draws texts on a real canvas and looks at the pixels: some must lie inside the box, none above
 * or below it. The cases vary lines, font size and outline, which decide how far a text must
 * shrink.
 */
import { expect, test } from 'vitest'
import type { MvEditorTextInfo } from '#app/pages/template/template_video/models/mv_editor_text_config.ts'
import { drawTextInfo } from '#app/pages/template/template_video/util/editor_text_tool.ts'

const [width, height] = [660, 120]
const info: MvEditorTextInfo = {
  ...{ id: 'headline', content: '', textAlign: 'center', width, height },
  ...{ fontFamily: 'f-', fontUrl: undefined, fontSize: 76, color: 0xffffffff },
  ...{ strokeColor: 0xff000000, strokeLine: 0, shadow: { color: 0, dx: 0, dy: 0, blur: 0 } },
}

test.each([
  ['one line', { content: 'Happy' }],
  ['one line, as high as its letters', { content: 'Happy', fontSize: 120 }],
  ['two lines', { content: 'Happy\nShopping' }],
  ['two lines with an outline', { content: 'Happy\nShopping', strokeLine: 5 }],
  ['three lines', { content: '这个周末\nHappy\nShopping' }],
])('a text lies in its box with all of its letters: %s', (_, changes) => {
  // Spare rows above and below the box catch letters that stick out, which a canvas of the box's
  // size would cut off.
  const margin = 100
  const context = new OffscreenCanvas(width, height + 2 * margin).getContext('2d')
  if (!context) throw new Error('there is no canvas')
  context.translate(0, margin)
  drawTextInfo(context, { ...info, ...changes })
  // A channel counts from 65 of 255 on, so that faint edges of letters are ignored.
  const isDrawn = (y: number, rows: number) =>
    context.getImageData(0, y, width, rows).data.some((value) => value > 64)
  expect(isDrawn(margin, height)).toBe(true)
  expect(isDrawn(0, margin)).toBe(false)
  expect(isDrawn(margin + height, margin)).toBe(false)
})
