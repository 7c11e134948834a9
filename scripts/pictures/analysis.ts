/** The marks of the analysis: sorting, trends, and the bubble of the funnel. */

import { colours, glyph, type Picture } from './picture.ts'

const { accent, faint, muted, white } = colours

/**
 * Red marks the increase and green the decrease, the reverse of the Western habit. The funnel's
 * tip starts at y = -3.5 although its box ends at -2.5: the box cuts off the upper edge together
 * with its shadow, so the shadow shows along the slanted sides alone.
 */
export const analysis: readonly Picture[] = [
  { file: 'ic_table_sort_normal.png', ...sortMark(faint, faint) },
  { file: 'ic_table_sort_desc.png', ...sortMark(faint, accent) },
  { file: 'ic_table_sort_asc.png', ...sortMark(accent, faint) },
  {
    file: 'ic_relative_increase.png',
    size: [8, 8],
    drawing: triangle('#FF4A53', 'M-3 2.4H3L0-2.4Z'),
  },
  {
    file: 'ic_relative_decrease.png',
    size: [8, 8],
    drawing: triangle('#00BE00', 'M-3-2.4H3L0 2.4Z'),
  },
  {
    file: 'ic_relative_equaling.png',
    size: [8, 8],
    drawing: `<path d="M-2.6 0h5.2" stroke="${faint}" stroke-width="1.6" stroke-linecap="round"/>`,
  },
  {
    file: 'analyse_detail_play_btn.png',
    size: [24, 24],
    drawing: `<circle r="12" fill="#000000" fill-opacity="0.45"/>
      ${triangle(white, 'M-3-4.6V4.6L5 0Z')}`,
  },
  {
    file: 'analyse_search_button.png',
    size: [16, 16],
    drawing: glyph('search', { size: 14, colour: muted }),
  },
  {
    file: 'ic_account_checked.png',
    size: [22, 22],
    drawing: glyph('check', { size: 20, colour: accent }),
  },
  {
    file: 'analysis_arrow_down.png',
    size: [16, 16],
    drawing: glyph('chevron-down', { size: 14, colour: '#222222' }),
  },
  {
    file: 'analyse_detail_funnel_bubble_tri.png',
    size: [12, 5],
    drawing: `<filter id="soft" x="-50%" y="-50%" width="200%" height="200%">
        <feDropShadow dx="0" dy="0" stdDeviation="0.5" flood-color="#000000" flood-opacity="0.15"/>
      </filter>
      <path d="M-6-3.5H6L0.7 1.1Q0 1.7-0.7 1.1Z" fill="${white}" filter="url(#soft)"/>`,
  },
]

/**
 * The two triangles mirror each other about y = 0, with their bases at -1.8 and 1.8, so the
 * ascending and descending marks differ in nothing but which half is coloured.
 */
function sortMark(upper: string, lower: string): Omit<Picture, 'file'> {
  return {
    size: [16, 16],
    drawing: triangle(upper, 'M-3-1.8H3L0-5Z') + triangle(lower, 'M-3 1.8H3L0 5Z'),
  }
}

/**
 * The stroke rounds the corners and adds 0.4 on each side: a base from -3 to 3 covers 6.8 units.
 * The path has to end in Z, or one corner stays unjoined.
 */
function triangle(colour: string, path: string) {
  return `<path d="${path}" fill="${colour}" stroke="${colour}" stroke-width="0.8"
    stroke-linejoin="round"/>`
}
