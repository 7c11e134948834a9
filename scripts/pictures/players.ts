/** The controls of the video players and of the full-screen pages. */

import { colours, glyph, glyphs, type Picture } from './picture.ts'

const { white } = colours

/**
 * The 15 by 15 rows name their icon size because glyphs would otherwise take the field less 4,
 * which is 11. The pause bars are 4 wide around x -4 and 4, which leaves a gap of 4 between them.
 * The large play sign moves 2 to the right, so that the triangle looks centred in its disc.
 */
export const players: readonly Picture[] = [
  ...glyphs(
    { colour: white },
    {
      'player_images/player_navi_back@3x.png': ['chevron-left', 40, 28],
      'player_images/player_fullscreen@3x.png': ['maximize', 40, 22],
      'comment_white30px_normal@3x.png': ['message-circle', 15, 15],
      'fanshot_white30px_normal@3x.png': ['heart', 15, 15],
      'fanshot_white_30px_normal@3x.png': ['flame', 15, 15],
    },
  ),
  {
    file: 'player_images/player_play@3x.png',
    size: [40, 40],
    drawing: glyph('play', { size: 22, colour: white, fill: white }),
  },
  {
    file: 'player_images/player_pause@3x.png',
    size: [40, 40],
    drawing: `<path d="M-4-7V7M4-7V7" stroke="${white}" stroke-width="4" stroke-linecap="round"/>`,
  },
  {
    file: 'player_images/player_center_play.png',
    size: [70, 70],
    drawing: `<circle r="31" fill="#000000" fill-opacity="0.35"/>
      ${glyph('play', { size: 32, colour: white, fill: white, at: [2, 0] })}`,
  },
]
