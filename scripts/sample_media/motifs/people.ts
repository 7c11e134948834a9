/** Motifs of learning, work and company. */

import { box, disc, each, group, line, oval, shape, spark } from '../shapes.ts'

/**
 * SVG places text by its baseline, so y is lowered by 0.36 of the font size to centre the glyphs:
 * 132 at y -10 puts the baseline at 37.52. The words enter the markup as given, so they must
 * already be valid XML text, and nothing measures them against the bubble.
 */
const letters = (words: string, x: number, y: number, size: number, fill: string) =>
  `<text x="${x}" y="${y + size * 0.36}" text-anchor="middle" font-family="Noto Sans CJK SC"
    font-weight="900" font-size="${size}" fill="${fill}">${words}</text>`

/**
 * Each bubble and its words share one group, so the text tilts with its bubble.
 */
export function talkingBubbles() {
  // The words are centred on the bubble's body without its tail: the first body runs from y -140
  // to 120, hence -10, and the second from -86 to 86, hence 0. The yellow bubble comes later and
  // lies over the white one where they meet.
  return `${group(
    'translate(-64 -96) rotate(-5)',
    shape(
      'M-180-140H180a44 44 0 0 1 44 44V76a44 44 0 0 1-44 44H-60L-140 200V120h-40a44 44 0 0 1-44-44V-96a44 44 0 0 1 44-44Z',
      '#FFFFFF',
    ),
    letters('Hello!', 0, -10, 132, '#FF6B3D'),
  )}
    ${group(
      'translate(96 152) rotate(4)',
      shape(
        'M-150-86H150a36 36 0 0 1 36 36V50a36 36 0 0 1-36 36h-10V150L76 86H-150a36 36 0 0 1-36-36V-50a36 36 0 0 1 36-36Z',
        '#FFD23E',
      ),
      letters('你好呀', 0, 0, 92, '#4A2A8C'),
    )}
    ${spark(246, -196, 34, '#FFD23E')}${spark(-232, 140, 28, '#FFFFFF')}`
}

/**
 * Still and drawn from back to front, with the laptop covering most of the robot's body.
 */
export function robotAtLaptop() {
  // Neighbouring parts overlap so that no gaps open: the ears reach 20 units behind the head, and
  // the body starts at y 0 while the head ends at 4. The display is inset by 18 units on each side
  // of the laptop lid. A new M lifts the pen, which lets a single line call draw many separate
  // strokes of code in one colour.
  return `${oval(0, 250, 280, 18, '#00000022')}${line('M0-250V-296', '#FFFFFF', 11)}${disc(0, -306, 19, '#FFD23E')}
    ${box(-176, -76, 44, 88, 20, '#B6C6DC')}${box(132, -76, 44, 88, 20, '#B6C6DC')}
    ${box(-152, -250, 304, 254, 72, '#FFFFFF')}${box(-116, -206, 232, 152, 48, '#1B2440')}
    ${disc(-50, -136, 21, '#4FF0D0')}${disc(50, -136, 21, '#4FF0D0')}${line('M-26-92Q0-72 26-92', '#4FF0D0', 11)}
    ${box(-110, 0, 220, 120, 40, '#DCE6F3')}
    ${box(-214, 30, 428, 206, 22, '#20242E')}${box(-196, 48, 392, 170, 10, '#2E3650')}
    ${line('M-150 88-178 112-150 136M150 88 178 112 150 136', '#FFD23E', 13)}
    ${line('M-110 90H-40M-20 90H60M-110 120H10M30 120H106M-110 150H-60M-40 150H40', '#7FE3FF', 11)}
    ${line('M-110 182H70', '#FF8FA8', 11)}${box(-270, 230, 540, 26, 13, '#9FB0C8')}`
}

/**
 * The moon is one path of two arcs, radius 128 outside and 105 inside, so the sky shows through
 * the crescent whatever its colour.
 */
export function nightBook() {
  // Text rows are 38 units apart: row 0 starts at y 40 and row 3 at 154. The right page mirrors
  // the left by negating x. On the left the minus of -40 also separates it from the number before,
  // while the positive 40 on the right needs its space. The bookmark comes last so that it lies
  // across the rows.
  return `${shape('M1-258A128 128 0 1 0 121-87 105 105 0 1 1 1-258Z', '#FFE9A8')}
    ${each(
      [
        [-196, -210, 26],
        [170, -240, 34],
        [216, -90, 20],
        [-236, -60, 18],
        [90, -130, 24],
      ],
      ([x, y, size]) => spark(x ?? 0, y ?? 0, size ?? 0, '#FFFFFF'),
    )}
    ${shape('M-284 30Q-140-34 0 40 140-34 284 30V236Q140 180 0 252-140 180-284 236Z', '#FF7A59')}
    ${shape('M-262 6Q-130-54 0 22V232Q-130 160-262 212Z', '#FFFFFF')}
    ${shape('M262 6Q130-54 0 22V232Q130 160 262 212Z', '#E8EDF8')}
    ${each(
      [0, 1, 2, 3],
      (row) =>
        line(`M-224 ${40 + row * 38}Q-130 ${4 + row * 38}-40 ${52 + row * 38}`, '#B9C4DA', 9) +
        line(`M224 ${40 + row * 38}Q130 ${4 + row * 38} 40 ${52 + row * 38}`, '#A9B5CE', 9),
    )}
    ${shape('M150-24H196V96L173 74 150 96Z', '#FF4D6A')}`
}

/**
 * The bowl is painted near the end, so the body and the food can run down behind it.
 */
export function hungryCat() {
  // The first five pieces of food lie at y 126 and those with an index above 4 at 102: index 5
  // gives a disc at -70, 102. The upper ones are drawn later and rest on the lower ones. The rim
  // starts at y 118, leaving 17 units of the front row in sight. Odd and even indexes take
  // different browns so that touching pieces stay distinct.
  return `${oval(0, 250, 260, 18, '#00000020')}
    ${line('M166 200Q270 190 250 80', '#F09A3E', 42)}
    ${shape('M-150 250Q-170 20 0 10T150 250Z', '#F7AA4E')}
    ${shape('M-170-240-76-186H76L170-240Q196-120 168-66 130 40 0 40-130 40-168-66-196-120-170-240Z', '#F7AA4E')}
    ${shape('M-150-204-96-170-148-130ZM150-204 96-170 148-130Z', '#FFD5C2')}
    ${line('M-26-172V-130M0-178V-122M26-172V-130', '#D97F20', 15)}
    ${oval(-66, -78, 24, 30, '#2C2118')}${oval(66, -78, 24, 30, '#2C2118')}
    ${disc(-58, -88, 9, '#FFFFFF')}${disc(74, -88, 9, '#FFFFFF')}
    ${shape('M-15-40H15L0-22Z', '#E8637A')}${line('M0-22Q-6 0-30-6M0-22Q6 0 30-6', '#2C2118', 7)}
    ${line('M-120-40-214-54M-120-20-210-6M120-40 214-54M120-20 210-6', '#FFFFFF', 7)}
    ${shape('M-16-8H16Q14 26 0 26T-16-8Z', '#FF8FA0')}
    ${each([-90, -40, 10, 60, 100, -66, -14, 40, 84], (x, index) =>
      disc(x - 4, 126 - (index > 4 ? 24 : 0), 25, index % 2 ? '#8A5230' : '#A5683F'),
    )}
    ${shape('M-170 130H170L140 236Q136 252 116 252H-116Q-136 252-140 236Z', '#2F8CFF')}
    ${box(-186, 118, 372, 34, 17, '#6DB1FF')}
    ${shape('M-28 190a15 15 0 1 1 12-22H16a15 15 0 1 1 12 22 15 15 0 1 1-12 22H-16a15 15 0 1 1-12-22Z', '#FFFFFF')}`
}

/**
 * Draws the dashed pull lines first, so the briefcase and the magnet cover any end that reaches
 * them.
 */
export function jobMagnet() {
  // Every pull line is the same stroke turned about one point, 0 10, which fans them out. The
  // magnet is a U with radii 170 and 74, so its arms are 96 wide; the pale tips use that width and
  // cover the tops of the arms. The darker right half follows the same radii and must change with
  // them.
  return `${each([-26, 0, 26], (angle) =>
    line(
      'M0-30V-104',
      '#FFFFFF',
      12,
      `transform="translate(0 10) rotate(${angle})" stroke-dasharray="20 22"`,
    ),
  )}
    ${group(
      'translate(0 -196)',
      line('M-44-76V-96a16 16 0 0 1 16-16H28a16 16 0 0 1 16 16V-76', '#5A3420', 18),
      box(-146, -78, 292, 186, 30, '#A0623A'),
      box(-146, -78, 292, 84, 30, '#B87647'),
      box(-146, -4, 292, 12, 0, '#7F4A28'),
      box(-24, -18, 48, 42, 10, '#FFD23E'),
    )}
    ${shape('M-170 20V110a170 170 0 0 0 340 0V20H74V110a74 74 0 0 1-148 0V20Z', '#F2384B')}
    ${shape('M74 20H170V110A170 170 0 0 1 0 280V184a74 74 0 0 0 74-74Z', '#D0202F')}
    ${box(-170, 2, 96, 62, 0, '#F2F5FA')}${box(74, 2, 96, 62, 0, '#D9E0EB')}
    ${each(
      [
        [-246, -110, 28],
        [250, -70, 34],
        [228, -250, 22],
        [-232, -270, 24],
      ],
      ([x, y, size]) => spark(x ?? 0, y ?? 0, size ?? 0, '#FFE38A'),
    )}`
}

/**
 * Draws one portrait twice on different backgrounds, then lays a tick badge over the corner.
 */
export function idPhoto() {
  // Only the background varies. The window is inset by 18 units on each side, which forms the
  // white margin, and it cuts off the shoulders at y 182. Hair is split in two: the back goes
  // under the face and the fringe over it. Both prints repeat the id photo, which works because
  // the rectangle doesn't depend on ground and either definition clips alike.
  const photo = (ground: string) =>
    `${box(-150, -200, 300, 400, 14, '#FFFFFF')}
     <clipPath id="photo"><rect x="-132" y="-182" width="264" height="364" rx="6"/></clipPath>
     <g clip-path="url(#photo)">${box(-132, -182, 264, 364, 0, ground)}
       ${shape('M-86-40Q-96-150 0-154 96-150 86-40L96 40H-96Z', '#2B1D18')}
       ${shape('M-30 20H30V84H-30Z', '#F0B48F')}${oval(0, -34, 66, 78, '#FFCBA6')}
       ${shape('M-72-40Q-70-118 4-120 74-114 72-40 40-62 24-92-10-56-72-40Z', '#2B1D18')}
       ${disc(-25, -30, 7, '#2B1D18')}${disc(25, -30, 7, '#2B1D18')}${line('M-16 8Q0 20 16 8', '#C0533F', 6)}
       ${shape('M-140 200Q-136 92-34 76L0 124 34 76Q136 92 140 200Z', '#27324A')}
       ${shape('M-34 76 0 124 34 76 48 92 14 160 0 136-14 160-48 92Z', '#FFFFFF')}
     </g>`
  // The blue print is drawn second and overlaps the red one. The badge stands outside both groups
  // and so stays level.
  return `${group('translate(-90 30) rotate(-13)', photo('#E5484D'))}
    ${group('translate(84 -10) rotate(8)', photo('#3B82F6'))}
    ${group('translate(176 196)', disc(0, 0, 58, '#22C07A'), line('M-26 2-6 22 28-18', '#FFFFFF', 15))}`
}
