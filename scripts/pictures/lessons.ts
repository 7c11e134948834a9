/** Courses and live lessons. */

import { colours, glyph, type Picture, text } from './picture.ts'

const { accent, faint, white } = colours

/**
 * The pictures on the blue or coloured marks are tiny, so play triangles are moved right by 0.3 or
 * 0.4 to look centred. In label_free.png the path spans exactly 73 by 19, with three round corners
 * and a square one at the bottom left. The rings of bg_live_error.webp are centred at 118, which
 * is 10 below the picture's edge, so just their upper arcs show.
 */
export const lessons: readonly Picture[] = [
  {
    file: 'bg_live_error.webp',
    size: [384, 216],
    drawing: `<radialGradient id="room" cx="0.5" cy="0.15" r="0.95">
        <stop stop-color="#33435C"/><stop offset="0.55" stop-color="#1A2231"/>
        <stop offset="1" stop-color="#10141D"/>
      </radialGradient>
      <rect x="-192" y="-108" width="384" height="216" fill="url(#room)"/>
      <g fill="${white}" fill-opacity="0.035">
        <path d="M-150-108-30-108 60 108H-120ZM150-108 30-108-60 108H120Z"/>
      </g>
      <g fill="none" stroke="#5F7FB0" stroke-opacity="0.13">
        <circle cy="118" r="60"/><circle cy="118" r="105"/><circle cy="118" r="155"/>
      </g>`,
  },
  { file: 'ic_teacher@3x.png', size: [30, 16], drawing: badge('讲师', 30, accent) },
  { file: 'ic_me@3x.png', size: [18, 16], drawing: badge('我', 18, '#FF9F2E') },
  {
    file: 'ic_notice.webp',
    size: [11, 11],
    drawing: glyph('bell', { size: 11, colour: accent, fill: accent }),
  },
  {
    file: 'ic_live_ongoing.gif',
    size: [9, 9],
    drawing: { at: dancingBars, frames: 25, duration: 1000, endless: true, ground: accent },
  },
  {
    file: 'ic_playback.webp',
    size: [11, 11],
    drawing: glyph('play', { size: 10, colour: white, fill: white, at: [0.3, 0] }),
  },
  {
    file: 'label_free.png',
    size: [73, 19],
    drawing: `<linearGradient id="warm"><stop stop-color="#FF7A45"/>
        <stop offset="1" stop-color="#FF4D6A"/></linearGradient>
      <path d="M-27-9.500h54a9.5 9.5 0 0 1 0 19h-63.500v-9.500a9.5 9.5 0 0 1 9.5-9.500Z"
        fill="url(#warm)"/>
      ${text('限时免费', { size: 11, colour: white, spacing: 1 })}`,
  },
  {
    file: '3.0x/ic_views.png',
    size: [16, 16],
    drawing: glyph('eye', { size: 16, colour: faint }),
  },
  {
    file: '3.0x/ic_vedio_play.png',
    size: [20, 20],
    drawing: `<circle r="9" fill="${accent}" fill-opacity="0.12"/>
      ${glyph('play', { size: 9, colour: accent, fill: accent, at: [0.4, 0] })}`,
  },
  {
    file: '3.0x/ic_vedio_pause.png',
    size: [20, 20],
    drawing: `<circle r="9" fill="${accent}" fill-opacity="0.12"/>
      <path d="M-2.2-3v6M2.2-3v6" stroke="${accent}" stroke-width="1.8" stroke-linecap="round"/>`,
  },
]

/**
 * The width must equal the first number of the picture's size, as it isn't measured from the
 * words: 30 for two characters, 18 for one.
 */
function badge(words: string, width: number, colour: string) {
  return `<rect x="${-width / 2}" y="-8" width="${width}" height="16" rx="4" fill="${colour}"/>
    ${text(words, { size: 10, colour: white })}`
}

/** Three bars that rise and fall, each on whole pixels, so that their edges stay sharp. */
function dancingBars(moment: number) {
  return [0, 1, 2]
    .map((bar) => {
      // Each bar runs 0.37 of a turn ahead of the one before, so they don't move as one. The sine
      // repeats after a whole turn, which closes the loop.
      const swing = Math.sin((moment + bar * 0.37) * 2 * Math.PI)
      // Rounds to thirds of a unit. At moment 0 the first bar has 5.5 × 3 = 16.5, rounded to 17,
      // so a height of 5.667; the second gets 7.667 and the third 2.667. Heights stay between
      // 2.667 and 8.667, within the 9 of the picture.
      const height = Math.round((5.5 + 3 * swing) * 3) / 3
      // The top moves and the foot stays at 4.5, the lower edge, because y is the foot less the
      // height.
      return `<rect x="${-4.5 + bar * 3.333}" y="${4.5 - height}" width="2" height="${height}"
        fill="${white}"/>`
    })
    .join('')
}
