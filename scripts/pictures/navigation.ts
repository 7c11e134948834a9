/** Arrows, crosses and other marks of bars, fields and lists. */

import { colours, glyph, type Picture } from './picture.ts'

const { accent, faint, ink, muted, white } = colours

/**
 * Just defines the filter; a drawing has to include this text and then refer to url(#soft). The
 * region is widened to twice the shape's box, since the default margin of a tenth on each side
 * could cut the blur off. ic_to_top.png has a filter of its own under the same id, so the two
 * mustn't meet in one drawing.
 */
const shadow = `<filter id="soft" x="-50%" y="-50%" width="200%" height="200%">
  <feDropShadow dx="0" dy="0.5" stdDeviation="1.4" flood-color="#000000" flood-opacity="0.45"/>
</filter>`

/**
 * The chevrons for bars share one size, 30 on a canvas of 40, and differ in colour: ink on light
 * bars, white on dark ones. The one for transparent bars is white with a shadow around it, which
 * keeps it visible over a bright picture. In ic_to_top.png the filter is on the disc alone, so the
 * arrow casts no shadow. The smallest arrows are written as paths with strokes chosen for their
 * size, instead of shrunken glyphs. The filter arrows come from triangle(), and the funnel keeps
 * its shape and changes just its colour when expanded.
 */
export const navigation: readonly Picture[] = [
  {
    file: 'standard_navi_back_in_white.png',
    size: [40, 40],
    drawing: glyph('chevron-left', { size: 30, colour: ink }),
  },
  {
    file: 'standard_navi_close_in_white.png',
    size: [40, 40],
    drawing: glyph('x', { size: 26, colour: ink }),
  },
  {
    file: 'standard_navi_back_in_dark.png',
    size: [40, 40],
    drawing: glyph('chevron-left', { size: 30, colour: white }),
  },
  {
    file: 'standard_navi_close_in_dark.png',
    size: [40, 40],
    drawing: glyph('x', { size: 26, colour: white }),
  },
  {
    file: 'standard_navi_back_in_trans.png',
    size: [40, 40],
    drawing: `${shadow}<g filter="url(#soft)">${glyph('chevron-left', { size: 30, colour: white })}</g>`,
  },
  {
    file: 'nav_back_white.png',
    size: [40, 40],
    drawing: glyph('chevron-left', { size: 30, colour: white }),
  },
  {
    file: 'universal_titlebar_back.webp',
    size: [40, 40],
    drawing: glyph('chevron-left', { size: 30, colour: ink }),
  },
  {
    file: '3.0x/ic_back_desc.png',
    size: [40, 40],
    drawing: `<circle r="15" fill="#000000" fill-opacity="0.35"/>
      ${glyph('chevron-left', { size: 22, colour: white, at: [-1, 0] })}`,
  },
  {
    file: '3.0x/album_icon_down.png',
    size: [12, 8],
    drawing: `<path d="M-4.6-2.2 0 2.4 4.6-2.2" fill="none" stroke="${muted}" stroke-width="1.6"
      stroke-linecap="round" stroke-linejoin="round"/>`,
  },
  {
    file: 'ic_expand.png',
    size: [16, 16],
    drawing: glyph('chevron-down', { size: 16, colour: muted }),
  },
  {
    file: 'icon_next_arrow_gray.png',
    size: [16, 16],
    drawing: glyph('chevron-right', { size: 18, colour: faint }),
  },
  {
    file: 'home_title_arrow.png',
    size: [8, 8],
    drawing: `<path d="M-1.5-3 1.5 0l-3 3" fill="none" stroke="#777777" stroke-width="1.1"
      stroke-linecap="round" stroke-linejoin="round"/>`,
  },
  {
    file: '3.0x/ic_to_top.png',
    size: [48, 48],
    drawing: `<filter id="soft" x="-50%" y="-50%" width="200%" height="200%">
        <feDropShadow dx="0" dy="1.5" stdDeviation="2" flood-color="#1B2A41" flood-opacity="0.18"/>
      </filter>
      <circle r="19" fill="${white}" filter="url(#soft)"/>
      ${glyph('arrow-up-to-line', { size: 20, colour: ink })}`,
  },
  {
    file: '3.0x/search_icon.png',
    size: [16, 16],
    drawing: glyph('search', { size: 16, colour: muted }),
  },
  {
    file: 'ic_search_bar_cancel@3x.png',
    size: [32, 32],
    drawing: `<circle r="8" fill="${faint}"/>${glyph('x', { size: 11, colour: white })}`,
  },
  {
    file: 'video_editor_text_sticker_save_icon.png',
    size: [24, 24],
    drawing: glyph('check', { size: 22, colour: white }),
  },
  {
    file: 'ic_afflatus_filter_selected_open_icon.png',
    size: [7, 5],
    drawing: triangle(accent, 'up'),
  },
  {
    file: 'ic_afflatus_filter_selected_close_icon.png',
    size: [7, 5],
    drawing: triangle(accent, 'down'),
  },
  {
    file: 'ic_afflatus_filter_unselected_close_icon.png',
    size: [7, 5],
    drawing: triangle(muted, 'down'),
  },
  {
    file: 'ic_more_filter_normal.png',
    size: [16, 16],
    drawing: glyph('funnel', { size: 14, colour: muted }),
  },
  {
    file: 'ic_more_filter_expanded.png',
    size: [16, 16],
    drawing: glyph('funnel', { size: 14, colour: accent }),
  },
]

function triangle(colour: string, direction: 'up' | 'down') {
  // The path points down, with its base at -1.4 and its tip at 1.6. For 'up' the scale of -1
  // mirrors it across the middle, so the tip lands at -1.6 and the width stays the same. The
  // stroke has the colour of the fill and serves to round the corners; it adds 0.4 on each side,
  // so the base spans 6 of the 7 units. A larger path would soon be cut off.
  return `<path d="M-2.6-1.4H2.6L0 1.6Z" transform="scale(1 ${direction === 'up' ? -1 : 1})"
    fill="${colour}" stroke="${colour}" stroke-width="0.8" stroke-linejoin="round"/>`
}
