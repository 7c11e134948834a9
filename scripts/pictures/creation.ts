/** The creation tab, the template pager and one-click films. */

import { colours, glyph, glyphs, type Picture, text } from './picture.ts'

const { accent, ink, white } = colours

/**
 * The two pictures that call closeDisc, and the two that call entry, change together when those
 * functions do. Gradient stops without a stop-color, as in the shadow below the film item, are
 * black by the rules of SVG; just their opacity varies.
 */
export const creation: readonly Picture[] = [
  {
    file: 'creation_clip_img_banner.png',
    size: [375, 225],
    drawing: `<linearGradient id="sky" x2="1" y2="1"><stop stop-color="#2C8DFF"/>
        <stop offset="0.6" stop-color="#0A5FE8"/><stop offset="1" stop-color="#3B3BD6"/></linearGradient>
      <rect x="-187.5" y="-112.5" width="375" height="225" fill="url(#sky)"/>
      <g fill="${white}">
        <circle cx="-150" cy="-90" r="90" fill-opacity="0.06"/>
        <circle cx="160" cy="70" r="110" fill-opacity="0.06"/>
        <g fill-opacity="0.13">${filmStrip(-182, -58)}${filmStrip(92, 10)}</g>
      </g>`,
  },
  {
    file: 'creation_tab_edit_button.png',
    size: [56, 54],
    drawing: `<rect x="-27" y="-26" width="54" height="52" rx="17" fill="${white}"/>
      ${glyph('scissors', { size: 21, colour: accent, at: [0, -7] })}
      ${text('编辑', { size: 11, colour: ink, weight: 600, at: [0, 14] })}`,
  },
  { file: 'template_icon_button.png', ...entry('模板视频', 'layout-template', '#FF8A1F') },
  { file: 'film_icon_button.png', ...entry('一键大片', 'wand-sparkles', '#7A5CFF') },
  {
    file: 'mv_item_bottom_shadow.png',
    size: [300, 57],
    drawing: `<radialGradient id="shade" cx="0.5" cy="0.35" r="0.5"><stop stop-opacity="0.55"/>
        <stop offset="1" stop-opacity="0"/></radialGradient>
      <rect x="-150" y="-28.5" width="300" height="57" fill="url(#shade)"/>`,
  },
  {
    file: 'ios3x_movie_make_3x.png',
    size: [160, 38],
    drawing: text('一键大片', { size: 28, colour: white, weight: 800, spacing: 2 }),
  },
  {
    file: 'ic_accomplish.png',
    size: [17, 13],
    drawing: `<path d="M-6.5 0.5-2 5 6.5-4.5" fill="none" stroke="#27C46B" stroke-width="2.4"
      stroke-linecap="round" stroke-linejoin="round"/>`,
  },
  { file: 'template_icon_close@3x.png', size: [32, 32], drawing: closeDisc() },
  { file: 'ic_minimovie_material_cancel@3x.png', size: [32, 32], drawing: closeDisc() },
  { file: '3.0x/dialog_loading_img.png', size: [60, 60], drawing: spinner(18, white) },
  ...glyphs({ colour: white }, { 'ic_subtract.png': ['minus', 20], 'ic_add.png': ['plus', 20] }),
  ...glyphs(
    { colour: colours.muted },
    {
      'mv_photo_type_video@3x.png': ['film', 14, 13],
      'mv_photo_type_mix@3x.png': ['images', 14, 13],
    },
  ),
  ...glyphs({ colour: ink }, { 'mask_plate_icon_screen.png': ['funnel', 11, 11] }),
  ...glyphs({ colour: white }, { 'icon_movie_upload_tips.webp': ['info', 16, 14] }),
  ...glyphs({ colour: '#B75C27' }, { 'icon_movie_upload_tips_yellow.png': ['info', 16, 14] }),
]

/**
 * Leaves out the file name, which the table adds beside the spread result. The background is a
 * tenth of the icon's own colour, so one argument tints both; the words stay in ink.
 */
function entry(words: string, name: string, colour: string): Omit<Picture, 'file'> {
  return {
    size: [140, 44],
    drawing: `<rect x="-70" y="-22" width="140" height="44" rx="12" fill="${colour}" fill-opacity="0.1"/>
      ${glyph(name, { size: 21, colour, at: [-37, 0] })}
      ${text(words, { size: 14, colour: ink, weight: 600, at: [15, 0] })}`,
  }
}

/**
 * Takes the upper left corner of the strip, 90 by 58 units, before it is turned. The turn is about
 * the strip's own centre, so it tilts without wandering: for -182 -58 that centre is -137 -29.
 */
function filmStrip(x: number, y: number) {
  const holes = Array.from({ length: 6 }, (_, hole) => {
    // Holes start 6, 20.5, 35 and so on up to 78.5 units from the left edge. Each is 7 wide, so
    // the sixth ends at 85.5; a seventh would start at 93, beyond the strip.
    const left = x + 6 + hole * 14.5
    return `M${left} ${y + 5}h7v5h-7zM${left} ${y + 48}h7v5h-7z`
  })
  // Outline, window and holes form one path, so that evenodd cuts the inner shapes out and the
  // banner shows through. Without it the holes would be filled, since they run in the same
  // direction as the outline.
  return `<path d="M${x} ${y}h90v58h-90zM${x + 6} ${y + 15}v28h78v-28z${holes.join('')}"
    fill-rule="evenodd" transform="rotate(-14 ${x + 45} ${y + 29})"/>`
}

function closeDisc() {
  return `<circle r="15" fill="#000000" fill-opacity="0.4"/>${glyph('x', { size: 20, colour: white })}`
}

/** Three quarters of a ring; the app turns it. */
function spinner(radius: number, colour: string) {
  // The arc goes clockwise from the top to the right in full colour, over a whole ring at 18 %
  // opacity. Both are centred on the origin, so turning the picture does not make it wobble. The
  // radius must be positive: its minus sign is what separates the two numbers in "M0-18".
  return `<circle r="${radius}" fill="none" stroke="${colour}" stroke-opacity="0.18" stroke-width="3"/>
    <path d="M0${-radius}A${radius} ${radius} 0 0 1 ${radius} 0" fill="none" stroke="${colour}"
      stroke-width="3" stroke-linecap="round"/>`
}
