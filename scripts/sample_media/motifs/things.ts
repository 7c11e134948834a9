/** Motifs of things that are worn, carried or switched on. */

import { box, disc, each, group, line, oval, shape, spark, swing } from '../shapes.ts'

/**
 * Everything that belongs to the phone sits in one swaying group, while the two sparks outside it
 * hold their place.
 */
export function nightPhone(seconds: number) {
  // Four separate corner strokes, one for each M, frame the area from -96 -84 to 96 136 without
  // joining up.
  const corners = 'M-96-44V-84H-56M56-84H96V-44M96 96V136H56M-56 136H-96V96'
  // These points keep above the moon's halo, whose top is at y -68. Their index sets the twinkle
  // phase, from 0 up to 6/7.
  const stars = [
    [-104, -206],
    [-40, -236],
    [64, -180],
    [112, -232],
    [-84, -130],
    [12, -150],
    [96, -106],
  ] as const
  // A triangular pulse once every 3.2 seconds. It peaks at 1 when the remainder is 2.6 and is 0
  // beyond 1/7 second on either side; at 2.5 it is 1 - 0.1 × 7 = 0.3. Without the max, the opacity
  // would go negative for the rest of the cycle.
  const flash = Math.max(0, 1 - Math.abs((seconds % 3.2) - 2.6) * 7)
  // The white flash is the last thing inside the clip, so it covers the whole picture but neither
  // the phone's frame nor the corner marks drawn after it. The ids screen and night must be unique
  // within the finished SVG, because the clip and the gradient are found by name.
  return `${group(
    `rotate(${-8 + 1.5 * swing(seconds, 3)})`,
    box(-162, -302, 336, 626, 54, '#00000030'),
    box(-170, -312, 340, 624, 54, '#11141D'),
    `<clipPath id="screen"><rect x="-152" y="-294" width="304" height="588" rx="38"/></clipPath>
    <linearGradient id="night" x1="0" y1="0" x2="0" y2="1"><stop stop-color="#1A1F57"/>
      <stop offset="0.6" stop-color="#5A3FA8"/><stop offset="1" stop-color="#FF8E72"/></linearGradient>
    <g clip-path="url(#screen)">${box(-152, -294, 304, 588, 0, 'url(#night)')}
      ${each(stars, ([x, y], index) => disc(x, y, 4 + 1.6 * swing(seconds, 1.4, index / 7), '#FFFFFF'))}
      ${disc(0, 10, 78, '#FFE9B01F')}${disc(0, 10, 60 + 3 * swing(seconds, 2), '#FFE9B033')}
      ${disc(0, 10, 46, '#FFF1CC')}${disc(-14, -2, 9, '#F2DDA6')}${disc(16, 22, 12, '#F2DDA6')}
      ${shape('M-160 190-84 96-30 150 40 60 170 200V300H-160Z', '#2B2158')}
      ${shape('M-160 230Q-60 180 20 214T170 196V300H-160Z', '#19133B')}
      ${disc(0, 256, 24, '#FFFFFF')}${disc(0, 256, 30, 'none', 'stroke="#FFFFFF" stroke-width="4"')}
      ${box(-152, -294, 304, 588, 0, '#FFFFFF', `opacity="${flash}"`)}
    </g>`,
    line(corners, '#FFFFFF', 6),
    box(-44, -282, 88, 22, 11, '#11141D'),
  )}
  ${spark(208, -250, 40 + 10 * swing(seconds, 1.1), '#FFFFFF')}${spark(-226, 210, 28, '#FFE38A')}`
}

/**
 * The smear is a thick stroke with a thin lighter one along it, both painted before the tilted
 * tube.
 */
export function lipstick() {
  // The parts of the tube overlap by 10 units, so its joints stay closed: the colour stick ends at
  // y -110 behind a sleeve that starts at -120, and the sleeve ends at 10 behind a case that
  // starts at 0. Lighter strips on the left give each part its shine.
  return `${line('M-250 60Q-150-120-40-10T130-60 270-150', '#D81E4A', 92)}
    ${line('M-236 44Q-150-110-46-14T120-64', '#F0527A', 16)}
    ${group(
      'translate(20 40) rotate(16)',
      shape('M-46-110V-214Q-44-262 46-292V-110Z', '#C2143E'),
      shape('M-46-110V-214Q-44-250 6-276V-110Z', '#E8305C'),
      box(-60, -120, 120, 130, 8, '#FFE9B8'),
      box(-60, -120, 36, 130, 8, '#FFF7E0'),
      box(-80, 0, 160, 230, 14, '#2A2230'),
      box(-80, 0, 40, 230, 14, '#4A3D54'),
      box(-80, 28, 160, 18, 0, '#F2C66B'),
    )}
    ${spark(-190, -190, 40, '#FFFFFF')}${spark(220, 60, 30, '#FFFFFF')}`
}

/**
 * The hanger comes first so that the dress covers part of its arms.
 */
export function dressOnHanger() {
  // The darker shape retraces the right half of the dress from x 0, so both outlines must change
  // together. A flower is one petal at 0 -13 turned in steps of 72 degrees: the 72 degree petal
  // lands near 12.4 -4. Its centre disc is added afterwards and covers the inner ends. x and y go
  // straight into the petal's transform text, while disc wants numbers and so gets the fallback.
  return `${line('M0-236V-262Q0-300 30-300T52-270', '#FFFFFF', 12)}
    ${line('M0-236-150-160M0-236 150-160', '#FFFFFF', 14)}
    ${shape('M-92-196Q-60-150 0-150T92-196L140-160 96-76Q88-40 96 0L214 236Q110 276 0 262-110 276-214 236L-96 0Q-88-40-96-76L-140-160Z', '#FF8A3D')}
    ${shape('M0-150Q60-150 92-196L140-160 96-76Q88-40 96 0L214 236Q110 276 0 262Z', '#F2702A')}
    ${box(-98, -18, 196, 34, 10, '#7A2E12')}${disc(0, -1, 13, '#FFD65C')}
    ${line('M-60 40-110 226M-10 40-18 244M46 40 76 240', '#D95A1A', 6)}
    ${each(
      [
        [-56, 90],
        [34, 110],
        [-108, 180],
        [110, 170],
        [4, 190],
        [-40, -76],
        [52, -70],
      ],
      ([x, y]) =>
        each([0, 72, 144, 216, 288], (angle) =>
          oval(0, -13, 7, 11, '#FFFFFF', `transform="translate(${x} ${y}) rotate(${angle})"`),
        ) + disc(x ?? 0, y ?? 0, 6, '#FFD65C'),
    )}
    ${group(
      'translate(196 -60) rotate(14)',
      line('M-60-96Q-30-70 0-50', '#FFFFFF', 5),
      shape('M-44-24 0-62 44-24V84H-44Z', '#FFE14D'),
      disc(0, -32, 9, '#FF8A3D'),
      line('M-22 52 22 4', '#7A2E12', 9),
      disc(-16, 8, 8, '#7A2E12'),
      disc(16, 46, 8, '#7A2E12'),
    )}`
}

/**
 * The wing is painted before the shoe, which hides its roots, and the speed lines stay outside the
 * tilted group to remain level.
 */
export function sneaker() {
  // Each wing piece starts 44 units lower than the one before, but its outer points drop by 70 and
  // 80, so the tips spread apart. The minus sign after each computed value doubles as the
  // separator: for index 2 the text reads -30-300. A positive coordinate there would need a space.
  // The middle piece is tinted to set it off from its neighbours.
  return `${oval(10, 196, 280, 18, '#00000022')}
    ${each([0, 1, 2], (index) =>
      shape(
        `M-150 ${-70 + index * 44}Q-260 ${-200 + index * 70}-330 ${-190 + index * 80}-300 ${-90 + index * 56}-170 ${-20 + index * 34}Z`,
        index === 1 ? '#E6F0FF' : '#FFFFFF',
      ),
    )}
    ${group(
      'rotate(-10)',
      shape(
        'M-232 40Q-250-90-190-140L-120-100-40-150Q30-60 150-34 260-14 274 60L272 96H-232Z',
        '#FFFFFF',
      ),
      shape('M-232 40Q-250-90-190-140L-150-116Q-166-20-120 96H-232Z', '#FF5A36'),
      shape('M-120-100-40-150Q-10-110 28-84L-60 0Q-110-30-120-100Z', '#27324A'),
      shape('M-60 96Q0 20 274 60L272 96Z', '#FF5A36'),
      line('M-34-90 4-118M-4-62 36-88M28-38 70-62', '#FF5A36', 13),
      line('M-150 60Q-60 70 60-6', '#27324A', 22),
      shape('M-246 92H284Q296 150 250 152H-214Q-250 150-246 92Z', '#27324A'),
      box(-240, 86, 522, 26, 13, '#FFE14D'),
    )}
    ${line('M-330 130H-250M-350 170H-280M250-170H320', '#FFFFFF', 11)}`
}

/**
 * Only the right ear cup is written out; the left one is its mirror image.
 */
export function headphones() {
  // A scale of -1 flips x, so the shell at 164 to 248 lands at -248 to -164. The headband comes
  // first, and the cups cover its ends at y 70. The bars are centred on y 104: the middle one, 150
  // high, runs from 29 to 179. Heights are matched by index, so a new bar needs an entry in both
  // arrays or it gets height 0.
  return `${line('M-190 70V-20C-190-150-110-236 0-236S190-150 190-20V70', '#20242E', 46)}
    ${line('M-176 0C-176-140-100-214 0-214', '#4C5468', 11)}
    ${each([-1, 1], (side) =>
      group(
        `scale(${side} 1)`,
        box(118, 8, 84, 196, 42, '#FFC93C'),
        box(164, 18, 84, 176, 42, '#20242E'),
        line('M226 60V120', '#4C5468', 11),
      ),
    )}
    ${each([-84, -42, 0, 42, 84], (x, index) => {
      const height = [40, 92, 150, 76, 48][index] ?? 0
      return line(`M${x} ${104 - height / 2}V${104 + height / 2}`, '#FFFFFF', 18)
    })}
    ${line('M-270-150q-20-30 0-60M270-150q20-30 0-60', '#FFFFFF99', 11)}`
}

/**
 * Coins, cards and wallet are layered from back to front, so the wallet seems to hold the rest.
 */
export function walletWithCoins() {
  const coin = (x: number, y: number, size: number) =>
    group(
      `translate(${x} ${y}) scale(${size})`,
      disc(5, 6, 56, '#C9860B'),
      disc(0, 0, 56, '#FFC93C'),
      disc(0, 0, 42, '#FFDF7E'),
      line('M-18-22 0 0 18-22M0 0V28M-18 6H18M-18 18H18', '#C9860B', 9),
    )
  // The cards reach down past the wallet's top edge at y -46, which hides their lower parts. The
  // darker panel ends at 60 + 174 = 234, the same as the wallet itself. Both stitch lines keep 28
  // units from the nearest edge, at -18 and 206, so resizing the wallet means moving them too.
  return `${oval(0, 236, 240, 18, '#00000024')}${coin(-120, -190, 1)}${coin(30, -250, 0.8)}${coin(168, -170, 1.1)}
    ${group('rotate(-8)', box(-170, -120, 300, 190, 20, '#35D0A5'), box(-170, -84, 300, 36, 0, '#128C6C'))}
    ${group('rotate(4)', box(-140, -96, 300, 190, 20, '#FFFFFF'), line('M-108-50H-20M-108-20H30', '#C6D3E2', 13))}
    ${box(-236, -46, 472, 280, 44, '#2446C8')}${box(-236, 60, 472, 174, 44, '#1C38A6')}
    ${line('M-206-18H206', '#7E97F5', 6, 'stroke-dasharray="14 16"')}
    ${line('M-206 206H206', '#7E97F5', 6, 'stroke-dasharray="14 16"')}
    ${shape('M120 46H252V146H120a50 50 0 0 1 0-100Z', '#FFC93C')}${disc(132, 96, 18, '#2446C8')}`
}

/**
 * Rays and the pale disc lie behind the dumbbell and don't share its tilt.
 */
export function dumbbell() {
  // side is 1 or -1 and mirrors the whole stack. The lighter strips sit on the edge nearer the
  // handle, so after mirroring they still face inwards on both ends.
  const plates = (side: number) =>
    group(
      `scale(${side} 1)`,
      box(196, -30, 66, 60, 14, '#C9D2DF'),
      box(84, -128, 60, 256, 26, '#20242E'),
      box(84, -128, 20, 256, 10, '#3B4254'),
      box(150, -94, 50, 188, 22, '#FF4D3D'),
      box(150, -94, 16, 188, 8, '#FF8578'),
    )
  // Four angles times three strokes make twelve rays; 200 and 260 are 20 and 80 plus 180, which
  // leaves gaps at the sides. The plates follow the handle and cover its ends, since it reaches
  // 110 and they begin at 84.
  return `${each([20, 80, 200, 260], (angle) =>
    line('M0-262V-312M-52-252-66-290M52-252 66-290', '#FFFFFF', 12, `transform="rotate(${angle})"`),
  )}
    ${disc(0, 0, 236, '#FFFFFF33')}
    ${group('rotate(-24)', box(-110, -22, 220, 44, 12, '#DDE4EE'), line('M-60-22V22M-20-22V22M20-22V22M60-22V22', '#9EABC0', 7), plates(-1), plates(1))}`
}
