/** Motifs of game advertisements. */

import { box, disc, each, group, line, shape, spark, swing } from '../shapes.ts'

/**
 * One sword drawing is used twice at mirrored angles, with the shield painted over the crossing.
 * Swords and shield share swing(seconds, 2), so they move in step.
 */
export function swordAndShield(seconds: number) {
  // Drawn upright around the origin so that rotation alone can cross the blades. The second shape
  // darkens the half to the right of x 0.
  const sword = `${shape('M-20-300 0-345 20-300V110H-20Z', '#E9F1FB')}
    ${shape('M0-345 20-300V110H0Z', '#B3C3DA')}
    ${box(-78, 104, 156, 30, 15, '#FFC93C')}${box(-15, 134, 30, 92, 8, '#7B4A2B')}
    ${disc(0, 238, 24, '#FFC93C')}`
  // One path serves as the fill, the clip and the gold border, so the three can't drift apart.
  const shield =
    'M0-196C62-166 128-152 190-154V18C190 132 92 204 0 246-92 204-190 132-190 18V-154C-128-152-62-166 0-196Z'
  // The left edge of the shine travels from -420 up to 840 and starts again every 1260 / 420 = 3
  // seconds; at 1 second it is at 0. Both ends lie well outside the shield, which spans -190 to
  // 190, so the clip hides the jump back.
  const glint = -420 + ((seconds * 420) % 1260)
  // The clip is defined outside the moving group but is resolved in the coordinates of the element
  // using it, so it rises and falls with the shield. The border follows the clipped part to cover
  // its edge. Two of the sparks use opposite signs, so one grows while the other shrinks.
  return `${group(`translate(0 -30) rotate(${42 + 3 * swing(seconds, 2)})`, sword)}
    ${group(`translate(0 -30) rotate(${-42 - 3 * swing(seconds, 2)})`, sword)}
    <clipPath id="shield"><path d="${shield}"/></clipPath>
    ${group(
      `translate(0 ${8 * swing(seconds, 2)})`,
      shape(shield, '#2F6BFF'),
      `<g clip-path="url(#shield)">${box(0, -210, 200, 470, 0, '#1F4FD1')}
        ${shape(`M${glint}-220h70l-150 480h-70Z`, '#FFFFFF55')}</g>`,
      line(shield, '#FFC93C', 24),
      shape('M0-98 33-27l78 9-57 54 15 77L0 75l-69 38 15-77-57-54 78-9Z', '#FFE38A'),
      shape('M0-98 33-27l78 9-57 54 15 77L0 75Z', '#FFC93C'),
    )}
    ${spark(-250, -210, 34 + 8 * swing(seconds, 1.3), '#FFFFFF')}
    ${spark(262, -120, 24 - 8 * swing(seconds, 1.3), '#FFFFFF')}
    ${spark(-232, 170, 20, '#FFE38A')}`
}

/**
 * Rows hold the main colour, the highlight colour and the outline. gemBoard picks them by position
 * and uses number 2 for the matched trio, so reordering the rows changes the board.
 */
const gems = [
  [
    '#FF5C7A',
    '#FF9AAC',
    'M-38-14Q-38-40-14-40-2-40 0-28 2-40 14-40 38-40 38-14 38 16 0 40-38 16-38-14Z',
  ],
  ['#34C3FF', '#A0E4FF', 'M0-42 38-12 24 34H-24L-38-12Z'],
  ['#FFC02E', '#FFE08C', 'M0-42 12-14 41-12 19 7 26 36 0 20-26 36-19 7-41-12-12-14Z'],
  ['#3DD68C', '#A5F0CB', 'M-34-34H34V34H-34Z'],
  ['#A06BFF', '#D3BBFF', 'M0-44 36 32H-36Z'],
] as const

/** A new board falls into place at the start of each scene. */
export function gemBoard(seconds: number, scene: number) {
  // Turns an index into a column and a row: index 7 gives column 2, row 1.
  const cells = Array.from(
    { length: 25 },
    (_, index) => [index % 5, Math.floor(index / 5)] as const,
  )
  // Columns 1 to 3 of the middle row are forced to gem 2 and pulse; other cells use the formula,
  // so column 3, row 1 gives (6 + 3) % 5 = 4. fall counts down to 0 with scene, later for higher
  // rows and for columns further right: the bottom left gem lands at 0.62, the top right one at
  // 1.3. Squaring it slows a gem as it arrives; at scene 0.6 the top left one has fall 0.5 and
  // sits 175 units too high. The highlight is the same outline at 0.42 scale.
  return `${box(-276, -276, 552, 552, 52, '#FFFFFF40')}${box(-258, -258, 516, 516, 40, '#4B2A9B')}
    ${each(cells, ([column, row]) => {
      const matched = row === 2 && column > 0 && column < 4
      const gem = matched ? 2 : (column * 2 + row * 3 + (row > 2 ? 1 : 0)) % 5
      const [colour, light, path] = gems[gem] ?? gems[0]
      const size = matched ? 1.08 + 0.12 * swing(seconds, 0.9, column * 0.12) : 1
      const fall = Math.max(0, 1.1 - scene + row * -0.12 + column * 0.05)
      const [x, y] = [(column - 2) * 100, (row - 2) * 100 - 700 * fall ** 2]
      return `${box((column - 2) * 100 - 46, (row - 2) * 100 - 46, 92, 92, 20, '#FFFFFF12')}
        ${group(
          `translate(${x} ${y}) scale(${size})`,
          shape(path, colour, `stroke="${colour}" stroke-width="12" stroke-linejoin="round"`),
          group('translate(-9 -10) scale(0.42)', shape(path, light)),
        )}`
    })}
    ${spark(-196, -18, 26 + 10 * swing(seconds, 0.9), '#FFFFFF')}
    ${spark(190, -40, 32 - 10 * swing(seconds, 0.9), '#FFFFFF')}`
}

/**
 * A still scene built from back to front: towers, wall, gate, ground, then the cannon and its
 * blast.
 */
export function castle() {
  // Height is 240 - top, so the foot of a tower stays at y 240 whatever its top. The roof
  // overhangs by 16 on each side and rises 1.15 times the width: the middle tower peaks at -150 -
  // 147.2 = -297.2, right where the flagpole starts.
  const tower = (x: number, top: number, width: number, wall: string, roof: string) =>
    `${box(x - width / 2, top, width, 240 - top, 0, wall)}
     ${box(x, top, width / 2, 240 - top, 0, '#00000014')}
     ${shape(`M${x - width / 2 - 16} ${top}H${x + width / 2 + 16}L${x} ${top - width * 1.15}Z`, roof)}
     ${shape(`M${x} ${top}H${x + width / 2 + 16}L${x} ${top - width * 1.15}Z`, '#00000022')}
     ${box(x - 13, top + 34, 26, 46, 13, '#3A2B52')}`
  // The battlements reach 10 units into the wall, so no seam shows between them. The wall hides
  // the lower part of the middle tower, and the ground strip covers the bottom edge at y 240.
  return `${tower(-165, -60, 104, '#F1DDBB', '#E5484D')}${tower(165, -60, 104, '#E8D0A8', '#E5484D')}
    ${tower(0, -150, 128, '#FFEBCB', '#C22F3B')}
    ${line('M0-300V-372', '#5B3A1E', 9)}${shape('M4-372 88-346 4-318Z', '#FFC93C')}
    ${box(-150, 66, 300, 174, 0, '#F6E3C2')}
    ${each([-150, -90, -30, 30, 90], (x) => box(x, 36, 44, 40, 0, '#F6E3C2'))}
    ${shape('M-52 240V152a52 52 0 0 1 104 0V240Z', '#6B3F22')}
    ${line('M0 102V240M-52 170H52', '#4D2B14', 8)}
    ${box(-290, 236, 580, 34, 17, '#3E9B4F')}
    ${shape('M-300 214 -218 190-200 214-218 238Z', '#2E2B3B')}${disc(-250, 226, 24, '#2E2B3B')}
    ${disc(-140, 60, 17, '#2E2B3B')}${line('M-200 176Q-176 110-150 74', '#FFFFFF', 6, 'stroke-dasharray="4 16"')}
    ${shape('M-140 12 -124 36-96 30-108 56-84 74-114 82-118 110-140 92-162 110-166 82-196 74-172 56-184 30-156 36Z', '#FF9A2E')}
    ${disc(-140, 62, 22, '#FFE38A')}`
}
