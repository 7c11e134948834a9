/** The video editor's screen: its top bar, tools, sheets and timeline. */

import { colours, glyph, glyphs, type Picture, text } from './picture.ts'

const { accent, disabled, white } = colours

/**
 * The file name does not tell the colour. Names with "white" also occur in the disabled table, and
 * "music_icon_start point" is white while "music_icon_start_point" is disabled, a difference of
 * one character. For the preview controls, "black" in the name means the disabled colour; the
 * flatMap makes six files there, three marks in two shades.
 */
export const editor: readonly Picture[] = [
  ...glyphs(
    { colour: white },
    {
      'top_icon_close_white_l_normal@3x.png': ['x', 24, 22],
      'video_editor_cut.png': ['scissors', 24],
      'video_editor_music.png': ['music', 24],
      'video_editor_word.png': ['type', 24],
      'video_editor_effect.png': ['sparkles', 24],
      'video_editor_second_back_icon.png': ['chevron-left', 20, 20],
      'video_editor_third_back_icon.png': ['chevrons-left', 20, 20],
      'secondlevel_icon_cutapart_white_m_normal@3x.png': ['square-split-horizontal', 24],
      'secondlevel_icon_delete_white_m_normal@3x.png': ['trash-2', 24],
      'secondlevel_icon_speed_white_m_normal@3x.png': ['gauge', 24],
      'secondlevel_icon_copy_white_m_normal@3x.png': ['copy', 24],
      'secondlevel_icon_sort_white_m_normal@3x.png': ['arrow-down-up', 24],
      'video_editor_music_acoustic.png': ['volume-2', 24],
      'video_editor_music_music Library.png': ['music-3', 24],
      'music_icon_start point_white_48px_normal@3x.png': ['star', 24],
      'video_editor_sheet_record_3x.webp': ['mic', 24],
      'effects_icon_Filter_white_48px_normal@3x.webp': ['blend', 24],
      'video_effect_enable.png': ['wand-sparkles', 24],
      'video_editor_delete_white_normal_icon.png': ['trash-2', 24],
      'video_editor_text_edit_white_normal_icon.png': ['pencil', 24],
      'music_icon_volume_white_48px_normal@3x.png': ['volume-2', 24],
      'video_editor_add_icon_normal.png': ['plus', 12, 12],
      'timeline_icon_music_white_24px_normal@3x.png': ['music', 12, 11],
      'timeline_icon_sound_white_24px_normal@3x.png': ['audio-lines', 12, 11],
      'timeline_icon_text_white_24px_normal@3x.png': ['type', 12, 11],
      'material_icon_effect_white_s_normal@3x.png': ['sparkles', 12, 11],
      'ios3x_subscript_icon_prompt_white_s_normal@3x.png': ['gauge', 16, 13],
      'ios3x_timeline_icon_volume_white_32px_normal3x.png': ['volume-2', 16, 13],
      'ios3x_timeline_icon_Filter_white_32px_normal@3x.png': ['blend', 16, 13],
    },
  ),
  ...glyphs(
    { colour: disabled },
    {
      'music_icon_music Library_white_48px_normal@3x.png': ['music-3', 24],
      'music_icon_start_point_white_48px_normal@3x.png': ['star', 24],
      'ios3x_record_black.webp': ['mic', 24],
      'video_effect_disable.png': ['wand-sparkles', 24],
    },
  ),
  { file: 'top_icon_ResolutionType9_16_white_l_normal@3x.png', ...frameRatio('9:16', 15, 21) },
  { file: 'top_icon_ResolutionType16_9_white_l_normal@3x.png', ...frameRatio('16:9', 22, 15) },
  { file: 'preview_icon_play_white_m_normal@3x.png', ...control(playMark, white) },
  { file: 'preview_icon_pause_white_m_normal@3x.png', ...control(pauseMark, white) },
  ...[
    { shade: 'white', colour: white },
    { shade: 'black', colour: disabled },
  ].flatMap(({ shade, colour }) => [
    { file: `preview_icon_upend_${shade}_m_normal@3x.png`, ...control(previousMark, colour) },
    { file: `preview_icon_forward_${shade}_m_normal@3x.png`, ...control(nextMark, colour) },
    { file: `preview_icon_cancel_${shade}_m_normal@3x.png`, ...control(undoMark, colour) },
  ]),
  { file: 'video_editor_text_sticker_add_white_normal_icon.png', ...addText(white) },
  { file: 'video_editor_text_sticker_add_white_normal_icon_disable.png', ...addText(disabled) },
  {
    file: 'material_icon_add_white_m_normal@3x.png',
    size: [32, 32],
    drawing: `<rect x="-16" y="-16" width="32" height="32" rx="4" fill="${white}"/>
      ${glyph('plus', { size: 20, colour: '#19191E' })}`,
  },
  {
    file: 'video_editor_tracker_action_icon.png',
    size: [6, 12],
    drawing: `<path d="M-1.5-3.5v7M1.5-3.5v7" stroke="#3C3C41" stroke-width="1.2"
      stroke-linecap="round"/>`,
  },
  {
    file: 'video_editor_action_right_move.png',
    size: [6, 12],
    drawing: `<path d="M-1.4-3.4 1.6 0l-3 3.4" fill="none" stroke="#3C3C41" stroke-width="1.3"
      stroke-linecap="round" stroke-linejoin="round"/>`,
  },
  { file: 'video_editor_music_effect_asset_icon.png', ...pin('#F0B148', 'star') },
  { file: 'video_editor_music_record_asset_icon.png', ...pin('#F07A48', 'mic') },
  { file: 'video_editor_lost_1.webp', ...lostMedia(720, 1280) },
  { file: 'video_editor_lost_2.webp', ...lostMedia(1280, 720) },
  { file: 'icon_cover_close.png', size: [20, 20], drawing: roundCross(7) },
  {
    file: 'video_editor_progress_icon.png',
    size: [20, 20],
    drawing: `<filter id="soft" x="-50%" y="-50%" width="200%" height="200%">
        <feDropShadow dx="0" dy="0.5" stdDeviation="0.8" flood-opacity="0.35"/>
      </filter>
      <circle r="8" fill="${white}" filter="url(#soft)"/><circle r="2.5" fill="${accent}"/>`,
  },
]

/** A small cross in a dark disc, for the corner of a picture. */
function roundCross(radius: number) {
  // The cross grows with the disc: radius 7 gives a glyph of 10.5. In the box of 20 units this
  // leaves a clear margin of 3 around the disc.
  return `<circle r="${radius}" fill="#000000" fill-opacity="0.6"/>
    ${glyph('x', { size: radius * 1.5, colour: white })}`
}

/**
 * The frame takes the proportions and the words go inside it, so the upright one, 15 wide, gets
 * smaller letters than the one that is 22 wide. With its stroke the wider frame covers 23.5 of the
 * 24 units; a larger one would be cut at the edge.
 */
function frameRatio(words: string, width: number, height: number): Omit<Picture, 'file'> {
  return {
    size: [24, 24],
    drawing: `<rect x="${-width / 2}" y="${-height / 2}" width="${width}" height="${height}" rx="2.5"
        fill="none" stroke="${white}" stroke-width="1.5"/>
      ${text(words, { size: width > height ? 7.5 : 5.6, colour: white, weight: 700 })}`,
  }
}

/**
 * A shape that waits for its colour, drawn around the origin for a box of 24 by 24. This lets one
 * function serve both the enabled and the disabled picture.
 */
type Mark = (colour: string) => string

/**
 * Gives all marks the same box, so that exchanging play for pause, or white for disabled, does not
 * move anything on the screen.
 */
function control(mark: Mark, colour: string): Omit<Picture, 'file'> {
  return { size: [24, 24], drawing: mark(colour) }
}

/**
 * Returns attributes for use inside a tag, not an element. The stroke in the fill's colour rounds
 * the corners and adds 0.8 on each side, which has to be counted when a shape is placed near
 * another or near the edge.
 */
function solid(colour: string) {
  return `fill="${colour}" stroke="${colour}" stroke-width="1.6" stroke-linejoin="round"`
}

function playMark(colour: string) {
  // The triangle reaches from -4.5 to 7, yet its centre of gravity lies at about -0.7, so it looks
  // centred. Centring its box instead would make it seem too far left.
  return `<path d="M-4.5-7 7 0-4.5 7Z" ${solid(colour)}/>`
}

function pauseMark(colour: string) {
  // Each bar is a thick line with round ends. The ends add 1.7 above and below, so the bars are
  // 16.4 units high, close to the 15.6 of the play mark.
  return `<path d="M-4-6.5v13M4-6.5v13" stroke="${colour}" stroke-width="3.4"
    stroke-linecap="round"/>`
}

function nextMark(colour: string) {
  // With its stroke the triangle ends at 3.3 and the bar begins at 5, which leaves a gap of 1.7
  // units. A thicker stroke on either would close it.
  return `<path d="M-6-5.5 2.5 0-6 5.5Z" ${solid(colour)}/>
    <path d="M6-6V6" stroke="${colour}" stroke-width="2" stroke-linecap="round"/>`
}

/**
 * Mirrors the next mark about the centre, so the two stay a pair when nextMark changes. The flip
 * works without a shift because the origin is in the middle: the tip moves from 2.5 to -2.5.
 */
function previousMark(colour: string) {
  return `<g transform="scale(-1 1)">${nextMark(colour)}</g>`
}

/**
 * Wraps a glyph so that it fits the type Mark; it is what the files named "cancel" show.
 */
function undoMark(colour: string) {
  return glyph('undo-2', { size: 20, colour })
}

/**
 * The letter sits a little to the left and below the centre to make room for the small plus at the
 * upper right. Both take the one colour, so the disabled picture is the same drawing.
 */
function addText(colour: string): Omit<Picture, 'file'> {
  return {
    size: [24, 24],
    drawing: `${glyph('type', { size: 19, colour, at: [-2, 1] })}
      ${glyph('plus', { size: 9, colour, at: [8.5, -7] })}`,
  }
}

/** A sound's place on the timeline; the tip is at the bottom. */
function pin(colour: string, name: string): Omit<Picture, 'file'> {
  // The head is a half circle of radius 11.5 around 0 -4, which is why the glyph stands there and
  // not at the origin. The tip is at 15.5 and the top at -15.5, one unit inside the box. The star
  // is filled with white, while the microphone stays an outline.
  return {
    size: [26, 33],
    drawing: `<path d="M0 15.5C-3 11-11.5 6.5-11.5-4a11.5 11.5 0 0 1 23 0C11.5 6.5 3 11 0 15.5Z"
        fill="${colour}"/>
      ${glyph(name, { size: 14, colour: white, fill: name === 'star' ? white : 'none', at: [0, -4] })}`,
  }
}

/** Stands in the film for a photo or video that the phone does not have any more. */
function lostMedia(width: number, height: number): Omit<Picture, 'file'> {
  // Takes the size in pixels, unlike the other functions here. draw.ts multiplies by three, so it
  // is divided by three first: 720 by 1280 becomes 240 units wide and about 426.7 high, with the
  // left edge at -120, a sixth of the width. The icon and the words keep their size in both
  // formats.
  return {
    size: [width / 3, height / 3],
    drawing: `<rect x="${-width / 6}" y="${-height / 6}" width="${width / 3}" height="${height / 3}"
        fill="#1B1B20"/>
      ${glyph('image-off', { size: 52, colour: '#6B6B73', at: [0, -16] })}
      ${text('素材已丢失', { size: 15, colour: '#8A8A92', at: [0, 30] })}`,
  }
}
