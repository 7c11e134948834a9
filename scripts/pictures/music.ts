/** The music library: mood cards, records, and the marks of its rows. */

import { colours, glyph, glyphs, type Picture } from './picture.ts'

const { accent, white } = colours

/**
 * The colour in which the pictures of a category's header and of its first song meet. It is the same
 * from left to right, since phones crop them differently.
 */
const horizon = '#1C1F28'

/**
 * The two colours run from the top left corner to the bottom right one.
 */
type Mood = readonly [glyph: string, light: string, deep: string]

/**
 * The keys are the names of the files to be written, extension included, and a mix of .webp and
 * .png is part of those names. A new line here is enough for a new card.
 */
const moods: Readonly<Record<string, Mood>> = {
  'editor_anjing.webp': ['feather', '#B7D3E8', '#5F86A8'],
  'editor_qingkuai.webp': ['smile', '#FFD66B', '#FF9A3D'],
  'editor_langman.png': ['heart', '#FFB3C8', '#E8587F'],
  'editor_ganren.webp': ['sparkles', '#F2C6A0', '#B56A4A'],
  'editor_jinqu.webp': ['trending-up', '#7FD6B0', '#1F8F6B'],
  'editor_xuannian.webp': ['eye', '#8C8AC9', '#3C3A78'],
  'editor_qingxi.webp': ['leaf', '#BFE6A3', '#5BA24A'],
  'editor_juqing.png': ['clapperboard', '#9FB4C9', '#4A5C70'],
  'editor_dongman.webp': ['gem', '#A9B8FF', '#6A5BE0'],
  'editor_hunli.webp': ['party-popper', '#FFE0E6', '#E59AAE'],
  'editor_ertong.webp': ['baby', '#FFE07A', '#F2A93B'],
  'editor_youxi.png': ['gamepad-2', '#9A7BFF', '#4B2FB8'],
  'editor_beishang.webp': ['cloud-rain', '#9DB2C4', '#4C6478'],
  'editor_jinzhang.png': ['timer', '#FF9A7A', '#C2402E'],
  'editor_shishi.webp': ['mountain', '#D9B98A', '#7A5A34'],
  'editor_kongbu.png': ['skull', '#7D8288', '#24262B'],
  'editor_rouhe.webp': ['flower-2', '#F6D5C3', '#DB9C86'],
  'editor_leqi.png': ['piano', '#C6A27C', '#6E4A2E'],
  'editor_shadiao.png': ['ghost', '#FFA6D6', '#D84FA0'],
}

/**
 * The mood cards come first, all 114 square, and as const keeps their size a pair rather than an
 * open list of numbers. Entries made by recordEdge, stageAbove, stageBelow and playingBars state
 * their measurements twice, once as size and once as arguments, and both must change together.
 */
export const music: readonly Picture[] = [
  ...Object.entries(moods).map(([file, mood]) => ({
    file,
    size: [114, 114] as const,
    drawing: moodCard(mood),
  })),
  ...glyphs(
    { colour: white },
    {
      'editor_music_top_icon_close_white_l_normal@3x.png': ['x', 24, 22],
      'bottom_icon_music_white_m_normal@3x.png': ['music', 24, 18],
    },
  ),
  ...glyphs({ colour: accent }, { 'icon_reload_48px_normal@3x.png': ['refresh-cw', 16, 13] }),
  {
    file: 'music_cover_default.webp',
    size: [56, 56],
    drawing: `<rect x="-28" y="-28" width="56" height="56" fill="#4A5C70"/>
      ${[24, 20, 16].map((r) => `<circle r="${r}" fill="${white}" fill-opacity="0.1"/>`).join('')}`,
  },
  {
    file: 'music_library_icon_play_white_32px_normal@3x.png',
    size: [20, 20],
    drawing: disc('<path d="M-2.3-3.8 4 0-2.3 3.8Z" fill="#FFFFFF"/>'),
  },
  {
    file: 'music_library_icon_pause_white_32px_normal@3x.png',
    size: [20, 20],
    drawing: disc('<path d="M-2.2-3.2v6.4M2.2-3.2v6.4" stroke="#FFFFFF" stroke-width="1.9"/>'),
  },
  { file: 'music_record_bg.png', size: [8, 114], drawing: recordEdge(8, 114) },
  { file: 'editor_music_play_item_bg.png', size: [15, 48], drawing: recordEdge(15, 48) },
  { file: 'eidtor_classify_big_bg.png', size: [60, 114], drawing: recordEdge(60, 114) },
  {
    file: 'editor_music_jiaodai_bg.png',
    size: [186, 144],
    drawing: `<g fill="#D9CFAE" fill-opacity="0.75">
        <path d="M-92-50-56-72l8 13-36 22Z"/><path d="M20 54 58 40l6 14-38 15Z"/>
      </g>`,
  },
  { file: 'music_top_bg.webp', size: [390, 226], drawing: stageAbove(390, 226) },
  { file: 'music_bottom_bg.webp', size: [390, 98], drawing: stageBelow(390, 98) },
  { file: 'music_gif.gif', size: [12, 12], drawing: playingBars(3, 12, '#111111') },
  { file: 'music_effect_gif.gif', size: [24, 12], drawing: playingBars(6, 24, '#292929') },
]

/**
 * Layers go from back to front: gradient, two overlapping circles that run off the top right
 * corner, glyph, and a shade over the lower 50 units. The shade's stops name no colour and are
 * therefore black, from clear at 7 to 45% at the bottom edge.
 */
function moodCard([name, light, deep]: Mood) {
  return `<linearGradient id="mood" x2="1" y2="1"><stop stop-color="${light}"/>
      <stop offset="1" stop-color="${deep}"/></linearGradient>
    <rect x="-57" y="-57" width="114" height="114" fill="url(#mood)"/>
    <circle cx="34" cy="-34" r="44" fill="${white}" fill-opacity="0.13"/>
    <circle cx="46" cy="-46" r="22" fill="${white}" fill-opacity="0.13"/>
    ${glyph(name, { size: 46, colour: white, fill: '#FFFFFF30', at: [14, -12] })}
    <linearGradient id="foot" x2="0" y2="1"><stop stop-opacity="0"/>
      <stop offset="1" stop-opacity="0.45"/></linearGradient>
    <rect x="-57" y="7" width="114" height="50" fill="url(#foot)"/>`
}

/**
 * The mark is finished SVG, drawn around the middle of the ring. With its stroke the ring reaches
 * 9.65 of the 10 available.
 */
function disc(mark: string) {
  return `<circle r="9" fill="none" stroke="${white}" stroke-width="1.3"/>${mark}`
}

/** What shows of a record that stands behind its cover. */
function recordEdge(width: number, height: number) {
  const radius = height / 2
  // Puts the record's right edge on the picture's right edge and lets the rest fall off the left.
  // For 8 by 114 the radius is 57 and the centre 4 - 57 = -53, so the edge is at 4.
  const centre = width / 2 - radius
  // How many grooves show depends on the width. At 8 by 114 the first crosses at -53 + 54.15 =
  // 1.15, but the second would be at -4.55, beyond the left edge at -4. At 60 by 114 all four
  // show.
  const grooves = [0.95, 0.85, 0.75, 0.65].map(
    (part) => `<circle cx="${centre}" r="${radius * part}" fill="none" stroke="#FFFFFF"
      stroke-opacity="0.12" stroke-width="0.8"/>`,
  )
  return `<circle cx="${centre}" r="${radius}" fill="#2A2B30"/>${grooves.join('')}`
}

/** The header of a category. The first song lies on the picture below, which continues it. */
function stageAbove(width: number, height: number) {
  // The glow must not reach the lower edge, where the colour has to be plain horizon. Its centre
  // is on the upper edge and its radius 0.9 of the height, so it ends a tenth of the height above
  // the bottom: at 90.4 of 113 for a height of 226.
  return `${dusk(width, height, '#2A2F3D', horizon)}
    <circle cx="${width / 2 - 40}" cy="${-height / 2}" r="${height * 0.9}" fill="${accent}"
      fill-opacity="0.07"/>`
}

/** Ends in the colour of the list. */
function stageBelow(width: number, height: number) {
  return dusk(width, height, horizon, '#111111')
}

/**
 * Runs straight down, with no change from left to right, which is what lets the two stages join at
 * any crop.
 */
function dusk(width: number, height: number, above: string, below: string) {
  return `<linearGradient id="dusk" x2="0" y2="1"><stop stop-color="${above}"/>
      <stop offset="1" stop-color="${below}"/></linearGradient>
    <rect x="${-width / 2}" y="${-height / 2}" width="${width}" height="${height}" fill="url(#dusk)"/>`
}

/**
 * Both callers give each bar a step of 4: a bar of 2 with 1 free on either side. For a width of 12
 * the bars begin at -5, -1 and 3. The ground differs by caller, since the two animations lie on
 * different greys.
 */
function playingBars(count: number, width: number, ground: string): Picture['drawing'] {
  const step = width / count
  return {
    at: (moment) =>
      Array.from({ length: count }, (_, bar) => {
        const swing = Math.sin((moment + bar * 0.37) * 2 * Math.PI)
        // Rounded to thirds like the bars of the live lessons. At moment 0 the first bar has 6.5 ×
        // 3 = 19.5, rounded to 20, so 6.667. The highest is 10.667, which fits the height of 12
        // because the bars stand on 6, its lower edge.
        const height = Math.round((6.5 + 4 * swing) * 3) / 3
        return `<rect x="${-width / 2 + bar * step + 1}" y="${6 - height}" width="2"
          height="${height}" fill="${accent}"/>`
      }).join(''),
    frames: 24,
    duration: 960,
    endless: true,
    ground,
  }
}
