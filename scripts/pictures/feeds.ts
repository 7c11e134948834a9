/** The home page's entry cards, and the marks on video cards and articles. */

import { colours, glyph, glyphs, type Picture, text } from './picture.ts'

const { accent, faint, ink, muted, white } = colours

/**
 * Sizes and drawings have to agree: a tag fills its 30 by 16 exactly, and the title bar's
 * rectangle runs from -187.5 to 187.5 for a width of 375. That bar's gradient names no stop
 * colour, so SVG takes black, which fades from half opacity at the top to nothing at the bottom.
 * Play triangles and chevrons on a backing shape are moved by 1 towards their tip, because their
 * weight lies on the other side.
 */
export const feeds: readonly Picture[] = [
  {
    file: 'home_case_bg.png',
    size: [60, 60],
    drawing: entryCard(['#FFC24B', '#FF8A1F'], 'lightbulb'),
  },
  {
    file: 'home_course_bg.png',
    size: [60, 60],
    drawing: entryCard(['#4FB4FF', '#007AFF'], 'graduation-cap'),
  },
  {
    file: 'home_hot_bg.png',
    size: [60, 60],
    drawing: entryCard(['#FF8FA3', '#F5476E'], 'clapperboard'),
  },
  { file: 'feed_tag_game@3x.webp', size: [30, 16], drawing: tag('游戏', '#7A5CFF') },
  { file: 'feed_tag_finance@3x.webp', size: [30, 16], drawing: tag('金融', '#E8930C') },
  { file: 'feed_tag_e_commerce@3x.webp', size: [30, 16], drawing: tag('电商', '#F5476E') },
  { file: 'feed_tag_network_services@3x.webp', size: [30, 16], drawing: tag('网服', '#007AFF') },
  { file: 'tag_local@3x.png', size: [30, 16], drawing: tag('本地', '#14A97C') },
  {
    file: 'feed_icon_play_count@3x.png',
    size: [12, 12],
    drawing: glyph('play', { size: 11, colour: faint }),
  },
  {
    file: 'feed_icon_like_count@3x.png',
    size: [12, 12],
    drawing: glyph('heart', { size: 12, colour: faint }),
  },
  {
    file: 'feed_icon_comment_count@3x.png',
    size: [12, 12],
    drawing: glyph('message-circle', { size: 12, colour: faint }),
  },
  {
    file: 'case_detail_bottom_icon.png',
    size: [150, 24],
    drawing: `<g stroke="#DADDE2" stroke-linecap="round"><path d="M-70 0h38M32 0h38"/></g>
      ${text('THE END', { size: 10, colour: '#B4B9C2', spacing: 1.5 })}`,
  },
  {
    file: 'case_detail_tilebar_bg.png',
    size: [375, 100],
    drawing: `<linearGradient id="fade" x2="0" y2="1"><stop stop-opacity="0.5"/>
        <stop offset="1" stop-opacity="0"/></linearGradient>
      <rect x="-187.5" y="-50" width="375" height="100" fill="url(#fade)"/>`,
  },
  {
    file: 'case_detail_back_icon.png',
    size: [30, 30],
    drawing: `<circle r="14" fill="#000000" fill-opacity="0.35"/>
      ${glyph('chevron-left', { size: 21, colour: white, at: [-1, 0] })}`,
  },
  {
    file: 'Nav_icon_img.png',
    size: [36, 36],
    drawing: `<rect x="-15" y="-15" width="30" height="30" rx="9" fill="${accent}"/>
      ${glyph('play', { size: 15, colour: white, fill: white, at: [1, 0] })}`,
  },
  ...glyphs(
    { colour: muted },
    {
      'i.webp': ['info', 13, 12],
      'ios3x_ic_tips@3x.png': ['circle-question-mark', 23, 18],
      'search_history_prefix.png': ['history', 20, 18],
      'search_history_suffix.png': ['x', 20, 16],
      'article_tagicon_3.png': ['file-text', 16, 14],
    },
  ),
  ...glyphs(
    { colour: ink },
    { 'ios3x_universal_icon_back_black_xl_normal@3x.png': ['chevron-left', 40, 30] },
  ),
]

/** A glyph on a bright card that catches light from above. */
function entryCard([light, deep]: readonly [string, string], name: string) {
  // The pale patch is painted first and ends at 27, while the card ends at 24, so a strip of 3
  // shows below it like a shadow. The two white circles reach past the card, the upper one to 38,
  // and the clip path cuts them at its rounded edge. The glyph comes last and outside the clip.
  // Gradient and clip have fixed ids, so a drawing can hold just one card; a second one would
  // refer to the colours of the first.
  return `<linearGradient id="card" x1="0" y1="0" x2="1" y2="1">
      <stop stop-color="${light}"/><stop offset="1" stop-color="${deep}"/>
    </linearGradient>
    <clipPath id="edge"><rect x="-24" y="-24" width="48" height="48" rx="16"/></clipPath>
    <rect x="-19" y="-8" width="38" height="35" rx="15" fill="${deep}" fill-opacity="0.22"/>
    <g clip-path="url(#edge)">
      <rect x="-24" y="-24" width="48" height="48" fill="url(#card)"/>
      <circle cx="18" cy="-20" r="20" fill="${white}" fill-opacity="0.16"/>
      <circle cx="-20" cy="22" r="13" fill="${white}" fill-opacity="0.12"/>
    </g>
    ${glyph(name, { size: 27, colour: white, fill: '#FFFFFF40' })}`
}

/**
 * The width is fixed and doesn't follow the words. Two Chinese characters at size 10 take about 20
 * of the 30 and leave some 5 on each side; three would touch the edges.
 */
function tag(words: string, colour: string) {
  return `<rect x="-15" y="-8" width="30" height="16" rx="4" fill="${colour}"/>
    ${text(words, { size: 10, colour: white })}`
}
