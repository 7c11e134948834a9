/** The media picker, its crop pages and the preview of templates. */

import { colours, glyph, glyphs, type Picture } from './picture.ts'

/**
 * These stand above the table because its rows are drawn while the module loads, and ratioSwitch,
 * frame and playDisc read accent and white at that moment.
 */
const { accent, faint, white } = colours

/**
 * Each glyph row gives the field first and the icon second: 40 and 24 leave 8 free pixels on every
 * side of the cross. The drawing helpers below can be called here because function declarations
 * are hoisted; as const arrows they would fail on load.
 */
export const picker: readonly Picture[] = [
  ...glyphs(
    { colour: white },
    {
      '3.0x/btn_close_normal.png': ['x', 40, 24],
      'icon_replace.png': ['repeat-2', 18, 17],
      'ic_mv_replace.png': ['repeat-2', 20, 18],
      'ic_preview_edit.png': ['pencil', 20, 17],
      'ic_preview_edit_text.png': ['type', 16, 15],
      'export_net_error_refresh.png': ['refresh-cw', 16, 15],
    },
  ),
  ...glyphs({ colour: faint }, { '3.0x/mv_pick_select.png': ['plus', 20, 20] }),
  { file: 'bg_9_16@3x.png', size: [200, 32], drawing: ratioSwitch(-100) },
  { file: 'bg_16_9@3x.png', size: [200, 32], drawing: ratioSwitch(0) },
  { file: 'ic_portrait_normal@3x.png', size: [12, 20], drawing: frame(10, 17, white) },
  { file: 'ic_portrait_selected@3x.png', size: [12, 20], drawing: frame(10, 17, accent) },
  { file: 'ic_landscape_normal@3x.png', size: [20, 12], drawing: frame(17, 10, white) },
  { file: 'ic_landscape_selected@3x.png', size: [20, 12], drawing: frame(17, 10, accent) },
  {
    file: 'pic_nopicture@3x.png',
    size: [60, 52],
    drawing: glyph('image', { size: 54, colour: '#5A5A5E' }),
  },
  {
    file: '3.0x/mv_preview.png',
    size: [44, 44],
    drawing: `<circle cx="11" cy="-11" r="9" fill="#000000" fill-opacity="0.45"/>
      ${glyph('maximize-2', { size: 10, colour: white, at: [11, -11] })}`,
  },
  {
    file: 'ic_choice.png',
    size: [20, 20],
    drawing: `<circle r="9.5" fill="${accent}"/>${glyph('check', { size: 13, colour: white })}`,
  },
  { file: 'ic_mv_edit_play.png', size: [60, 60], drawing: playDisc(27) },
  { file: 'ic_mv_play.png', size: [50, 50], drawing: playDisc(23) },
]

/** A pill, one half of which is chosen. */
function ratioSwitch(chosenLeft: number) {
  // chosenLeft is the left edge of the blue half: -100 covers -100 to 0, and 0 covers 0 to 100.
  return `<rect x="-100" y="-16" width="200" height="32" rx="16" fill="#2A2A2F"/>
    <rect x="${chosenLeft}" y="-16" width="100" height="32" rx="16" fill="${accent}"/>`
}

/**
 * The line lies half outside the rectangle, so frame(10, 17) takes up 11.5 by 18.5 and just fits
 * its field of 12 by 20.
 */
function frame(width: number, height: number, colour: string) {
  return `<rect x="${-width / 2}" y="${-height / 2}" width="${width}" height="${height}" rx="2"
    fill="none" stroke="${colour}" stroke-width="1.5"/>`
}

function playDisc(radius: number) {
  // For radius 27 this is 9.72: the triangle's base stands at x -7.8 and its tip at 11.2, further
  // right because a triangle centred by its box looks shifted to the left.
  const side = radius * 0.36
  return `<circle r="${radius}" fill="#000000" fill-opacity="0.45"/>
    <path d="M${-side * 0.8} ${-side * 1.15}V${side * 1.15}L${side * 1.15} 0Z" fill="${white}"
      stroke="${white}" stroke-width="2" stroke-linejoin="round"/>`
}
