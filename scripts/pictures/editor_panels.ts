/** The panels of the video editor: speed, order, sound, subtitles, filters and effects. */

import { colours, glyph, glyphs, type Picture } from './picture.ts'

const { accent, ink, muted, white } = colours

/**
 * Plain glyphs are grouped by colour, since one glyphs call gives its colour to its whole table,
 * and a file that needs another colour belongs in another call. Pictures made of several shapes
 * follow as hand-written SVG, drawn around an origin in the middle. The tick box serves two pairs
 * of files, voice_pitch and video_editor_text, so a change to tickBox shows in four pictures.
 */
export const editorPanels: readonly Picture[] = [
  ...glyphs(
    { colour: white },
    {
      'video_reorder_cancel.png': ['x', 30, 22],
      'voice_speed_slow.png': ['turtle', 27],
      'voice_speed_fast.png': ['rabbit', 27],
      'video_filter_apply_all.png': ['layers', 24, 18],
      'reorder_item_image_mark_icon.png': ['image', 12, 12],
      'ios3x_Popup_icon_enter_white_48px_normal@3x.png': ['chevron-down', 24, 22],
      'ios3x_music_icon_start point_white_48px_normal@3x.png': ['mic-vocal', 20, 17],
      'video_editor_effect_clear.webp': ['ban', 24, 20],
      'video_editor_text_sticker_selection_keyboard.webp': ['keyboard', 24, 20],
      'video_editor_text_sticker_selection_style.webp': ['case-sensitive', 24, 22],
      'video_editor_text_sticker_no_boder_icon.png': ['ban', 24, 22],
      'video_editor_text_sticker_choose_icon.png': ['check', 16, 14],
      'Filter_icon_default.webp': ['ban', 28, 24],
    },
  ),
  ...glyphs(
    { colour: accent },
    {
      'Filter_icon_default_selected.webp': ['ban', 28, 24],
      'video_editor_text_sticker_border_no_select.png': ['ban', 24, 22],
    },
  ),
  ...glyphs(
    { colour: ink },
    { 'video_editor_text_sticker_choose_icon_light.png': ['check', 16, 14] },
  ),
  { file: 'voice_pitch_on.png', size: [16, 16], drawing: tickBox(true) },
  { file: 'voice_pitch_off.png', size: [16, 16], drawing: tickBox(false) },
  { file: 'video_editor_text_select.png', size: [16, 16], drawing: tickBox(true) },
  { file: 'video_editor_text_unselect.png', size: [16, 16], drawing: tickBox(false) },
  {
    file: 'video_editor_text_sticker_cancel.png',
    size: [16, 16],
    drawing: `<circle r="7.5" fill="${muted}"/>${glyph('x', { size: 10, colour: '#222222' })}`,
  },
  {
    file: 'cover_icon_pulldown_white_s_normal@3x.png',
    size: [12, 12],
    drawing: `<circle r="6" fill="#000000" fill-opacity="0.55"/>
      ${glyph('arrow-down-to-line', { size: 8, colour: white })}`,
  },
  {
    file: 'video_eiditor_music_record_icon.png',
    size: [20.5, 29.4],
    drawing: `<rect x="-5" y="-13.5" width="10" height="17.5" rx="5" fill="${white}"/>
      <path d="M-8.8-1.5v.7a8.8 8.8 0 0 0 17.6 0v-.7M0 8.5v4.5M-4.5 13.3h9" fill="none"
        stroke="${white}" stroke-width="1.8" stroke-linecap="round"/>`,
  },
  {
    file: 'video_editor_recording_btn.gif',
    size: [8, 8],
    drawing: {
      // The dot is either fully there or gone, with no fading. The cosine starts at 1 and drops to
      // -0.3 near moment 0.3, then climbs back past it near 0.7, so the dot is hidden for about
      // two fifths of a turn. At moment 0.5 the cosine is -1 and the opacity 0. A whole turn ends
      // where it began, so the endless loop has no jump.
      at: (moment) =>
        `<circle r="3.6" fill="#FF4B4B" fill-opacity="${Math.cos(moment * 2 * Math.PI) > -0.3 ? 1 : 0}"/>`,
      frames: 10,
      duration: 1000,
      endless: true,
      ground: '#222222',
    },
  },
]

/**
 * Both states have the same outer size, so a box doesn't seem to grow when it is ticked. The empty
 * one is 12.8 wide, and half of its 1.2 stroke lies outside on each side, which makes 14 like the
 * filled one.
 */
function tickBox(chosen: boolean) {
  return chosen
    ? `<rect x="-7" y="-7" width="14" height="14" rx="3.5" fill="${accent}"/>
       ${glyph('check', { size: 11, colour: white })}`
    : `<rect x="-6.4" y="-6.4" width="12.8" height="12.8" rx="3.2" fill="none" stroke="${muted}"
       stroke-width="1.2"/>`
}
