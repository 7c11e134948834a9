/** The transitions between clips: a tile in their panel and a mark on the timeline, plain and chosen. */

import { colours, glyph, type Picture } from './picture.ts'

/**
 * Needed before the table below, whose drawings are made as soon as the module loads.
 */
const { accent, white } = colours

/** By the names under which the app looks for their pictures. */
const kinds: Readonly<Record<string, string>> = {
  transfer_none: 'ban',
  transfer_diehei: 'contrast',
  transfer_shanbai: 'zap',
  transfer_diehua: 'blend',
  transfer_mohu: 'droplets',
  transfer_slide_to_left: 'arrow-left-from-line',
  transfer_slide_to_right: 'arrow-right-from-line',
  transfer_vibrate: 'vibrate',
  transfer_dizziness: 'tornado',
  transfer_mosaic: 'grid-3x3',
  transfer_fast_zoom_in: 'maximize-2',
  transfer_circle: 'circle-dot',
  transfer_diagonal_slide: 'move-diagonal',
  transfer_rotate: 'rotate-cw',
  transition_ta1: 'fold-horizontal',
  transition_ta2: 'fold-vertical',
  transition_tc1: 'book-open',
  transition_tc2: 'sticky-note',
  transition_td1: 'unfold-horizontal',
  transition_td2: 'unfold-vertical',
  transition_te1: 'arrow-left',
  transition_te2: 'arrow-up',
  transition_tb1: 'refresh-cw',
  transition_tb2: 'refresh-ccw',
  transition_tf1: 'orbit',
  transition_tf2: 'loader',
  transition_tg1: 'aperture',
  transition_tg2: 'fan',
  transition_nt_a1: 'activity',
  transition_nt_a2: 'audio-waveform',
  transition_nt_b1: 'waves',
  transition_nt_b2: 'radio',
  transition_nt_c1: 'scan-line',
  transition_nt_c2: 'tv',
  transition_nt_d1: 'barcode',
  transition_nt_d2: 'antenna',
}

/**
 * Each kind gives four pictures: transfer_none becomes a tile and a timeline mark, both with a
 * highlighted twin, all showing "ban". The key is part of all four paths, so renaming it moves
 * four files. The sign must be an icon of lucide-static: glyph reads its file at once, and an
 * unknown name makes the import of this module throw.
 */
export const transitions: readonly Picture[] = Object.entries(kinds).flatMap(([name, sign]) => [
  { file: `transition/transition_icon/${name}@3x.png`, ...tile(sign, '#3A3A40', white) },
  { file: `transition/transition_icon/${name}_highlight@3x.png`, ...tile(sign, accent, white) },
  {
    file: `transition/transition_timeline_icon/${name}_tl@3x.png`,
    ...mark(sign, white, '#222222'),
  },
  {
    file: `transition/transition_timeline_icon/${name}_tl_highlight@3x.png`,
    ...mark(sign, accent, white),
  },
])

/**
 * Gives all but the file, which the caller adds by spreading. The rectangle starts at minus half
 * the size because drawings are measured from the middle, so both have to change together.
 */
function tile(sign: string, ground: string, colour: string): Omit<Picture, 'file'> {
  return {
    size: [35, 30],
    drawing: `<rect x="-17.5" y="-15" width="35" height="30" rx="4" fill="${ground}"/>
      ${glyph(sign, { size: 18, colour })}`,
  }
}

/**
 * Unlike a tile, a mark changes the colour of its sign too: dark on white at rest, white on blue
 * when highlighted. The sign of 12.5 leaves 2.75 on each side of the 18.
 */
function mark(sign: string, ground: string, colour: string): Omit<Picture, 'file'> {
  return {
    size: [18, 18],
    drawing: `<rect x="-9" y="-9" width="18" height="18" rx="4" fill="${ground}"/>
      ${glyph(sign, { size: 12.5, colour })}`,
  }
}
