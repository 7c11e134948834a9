/** Motifs of drinks, dishes and groceries. */

import { box, disc, each, group, line, oval, shape, swing } from '../shapes.ts'

/**
 * Returns SVG markup drawn around the origin, where later pieces paint over earlier ones. Movement
 * comes from seconds alone, so the same time gives the same picture.
 */
export function bubbleTea(seconds: number) {
  // Used only as the clip outline: the cup has no fill of its own and shows through what is
  // painted inside it. Its base at y 262 is also the point the drink rocks around.
  const cup = 'M-138-150H138L104 240Q100 262 78 262H-78Q-100 262-104 240Z'
  // The order matters as well as the positions, because a pearl's index sets its phase. as const
  // keeps each row a pair, so x and y are plain numbers in the callback.
  const pearls = [
    [-66, 226],
    [-22, 232],
    [24, 230],
    [66, 224],
    [-44, 192],
    [2, 196],
    [46, 190],
    [-72, 178],
    [74, 170],
    [-18, 160],
    [30, 152],
    [-54, 138],
    [60, 120],
  ] as const
  // The shadow stays outside the rocking group and so lies still. The straw comes first, so the
  // cup hides its lower end and the translucent lid lets the rest show through. Tea and milk are
  // drawn wider than the cup and trimmed by the clip. Pearl phases step by 0.21, so pearl 2 runs
  // at 0.42 and they don't bob in unison. The id cup must be unique within the finished SVG.
  return `${oval(0, 268, 150, 16, '#00000022')}
    ${group(
      `rotate(${2.5 * swing(seconds, 1.6)} 0 262)`,
      line('M44-150 104-348', '#FF6B8B', 30),
      line('M50-172 104-348', '#FF9DB2', 8),
      `<clipPath id="cup"><path d="${cup}"/></clipPath><g clip-path="url(#cup)">
        ${box(-150, -160, 300, 440, 0, '#FFF3E2')}
        ${shape(`M-160-70Q-80 ${-96 + 8 * swing(seconds, 1.6)} 0-70T160-70V280H-160Z`, '#E9B27C')}
        ${shape('M-160 40Q-70 0 0 44T160 30V280H-160Z', '#D08F55')}
        ${each(pearls, ([x, y], index) => {
          const lift = 7 * swing(seconds, 1.6, index * 0.21)
          return `${disc(x, y + lift, 19, '#4A2A1A')}${disc(x - 6, y + lift - 7, 5, '#8A5A3F')}`
        })}
        ${shape('M-122-160H-84L-62 270H-96Z', '#FFFFFF55')}
      </g>`,
      shape('M-126-162C-120-252 120-252 126-162Z', '#FFFFFF66'),
      box(-154, -172, 308, 30, 15, '#FFFFFF'),
      disc(-38, 40, 9, '#4A2A1A'),
      disc(38, 40, 9, '#4A2A1A'),
      line('M-14 54Q0 68 14 54', '#4A2A1A', 7),
      oval(-62, 62, 15, 9, '#FF8E7A99'),
      oval(62, 62, 15, 9, '#FF8E7A99'),
    )}`
}

/**
 * Takes no time, so the picture is still. Three local helpers draw the repeated ingredients, each
 * around its own origin.
 */
export function hotpot() {
  // SVG applies the right-hand transform first: the slice turns about its own centre and is then
  // moved, so turn never shifts its position.
  const slice = (x: number, y: number, turn: number) =>
    group(
      `translate(${x} ${y}) rotate(${turn})`,
      shape('M-40-14Q-20-34 6-22 36-30 42-4 30 24 2 16-30 28-40-14Z', '#FFB3A7'),
      line('M-24-6Q-6-18 10-4T32-4', '#FFFFFF', 6),
    )
  // The stem, from y 0 to 32, is painted before the cap, which covers its top end.
  const mushroom = (x: number, y: number, turn: number) =>
    group(
      `translate(${x} ${y}) rotate(${turn})`,
      box(-9, 0, 18, 32, 8, '#FFF3DF'),
      shape('M-32 6Q-32-30 0-30T32 6Q0 16-32 6Z', '#A8683D'),
    )
  // The stalk starts at -34 -8, the same point where the body's outline begins, so the two must
  // move together.
  const chilli = (x: number, y: number, turn: number) =>
    group(
      `translate(${x} ${y}) rotate(${turn})`,
      shape('M-34-8Q0-26 36 8-4 12-34-8Z', '#D91F2A'),
      line('M-34-8-46-16', '#3C9B3F', 7),
    )
  // The pale broth fills the whole pot, then the red one covers an S-shaped half. Its inner arcs
  // have radius 109, half of 218, so two of them span the pot exactly. The divider retraces these
  // arcs and has to change with them. Food follows the divider so that it can lie across it, and
  // the chopsticks come last, running past the rim. The ?? 0 fallbacks only satisfy the type of
  // plain number arrays, as each row is complete.
  return `${disc(0, 12, 262, '#00000022')}${box(-310, -36, 90, 72, 32, '#8B95A5')}
    ${box(220, -36, 90, 72, 32, '#8B95A5')}${disc(0, 0, 262, '#D7DEE8')}${disc(0, 0, 232, '#AEB9C8')}
    ${disc(0, 0, 218, '#FFF0D2')}
    ${shape('M0-218A218 218 0 0 0 0 218 109 109 0 0 0 0 0 109 109 0 0 1 0-218Z', '#E2362B')}
    ${line('M0-218A109 109 0 0 0 0 0 109 109 0 0 1 0 218', '#C3CDDA', 18)}
    ${each(
      [
        [-150, -40],
        [-120, 70],
        [-60, 130],
        [-90, -110],
        [-170, 50],
        [-30, 60],
      ],
      ([x, y]) => disc(x ?? 0, y ?? 0, 13, '#FF7B54'),
    )}
    ${chilli(-110, -60, 30)}${chilli(-140, 106, -40)}${chilli(-46, 170, 12)}${slice(-84, 18, 20)}
    ${slice(-10, 106, -30)}${mushroom(90, -120, 16)}${mushroom(140, -40, -24)}${slice(70, -20, 30)}
    ${each(
      [
        [120, 70],
        [80, 130],
      ],
      ([x, y]) => `${disc(x ?? 0, y ?? 0, 27, '#FFFFFF')}${disc(x ?? 0, y ?? 0, 19, '#FFD7A1')}`,
    )}
    ${line('M150 40Q176 60 160 96M60 60Q84 74 74 94', '#58B05C', 13)}
    ${line('M40-120 300-330M74-104 330-306', '#7A3E1D', 17)}`
}

/**
 * Depth comes from paint order alone: the food is drawn whole and the bag then covers its lower
 * part.
 */
export function groceries() {
  // The bag's top edge is at y -70, while the loaf reaches down to about y 10, so its end is
  // hidden. Anything added to the bag has to go before the bag shapes and extend below that edge.
  // The darker panel repeats the bag's outline from x 20 to the right and must follow any change
  // to it.
  return `${oval(0, 262, 220, 18, '#00000020')}
    ${group(
      'translate(-86 -120) rotate(-14)',
      box(-36, -170, 72, 300, 36, '#E2A25A'),
      line('M-18-116 18-134M-18-66 18-84M-18-16 18-34', '#FFE0AE', 13),
    )}
    ${group(
      'translate(96 -150) rotate(16)',
      shape('M-30-40Q0-62 30-40L6 130H-6Z', '#FF8A2B'),
      line('M-14-6H6M-4 30H12', '#D96A12', 7),
      line('M0-50Q-30-90-22-126M0-50Q4-100 0-142M0-50Q30-90 26-124', '#3DA557', 15),
    )}
    ${each(
      [
        [-4, -150, 62],
        [-52, -112, 50],
        [46, -116, 54],
      ],
      ([x, y, radius]) => disc(x ?? 0, y ?? 0, radius ?? 0, '#4CBF6B'),
    )}
    ${line('M-4-60V-186M-52-60V-130M46-60V-140', '#2E9A4E', 9)}
    ${disc(150, -50, 52, '#FF5340')}${shape('M150-98 166-82 190-90 172-70 150-78 128-70 110-90 134-82Z', '#3DA557')}
    ${shape('M-182-70H182L160 232Q158 258 132 258H-132Q-158 258-160 232Z', '#D9A86C')}
    ${shape('M20-70H182L160 232Q158 258 132 258H20Z', '#C8935A')}
    ${shape('M-182-70-152-44-122-70-92-44-62-70-32-44-2-70 28-44 58-70 88-44 118-70 148-44 182-70V-78H-182Z', '#E9BF88')}
    ${disc(0, 100, 74, '#FFFFFF')}
    ${shape('M-34 120Q-44 62 38 58 44 128-8 134-24 134-34 120Z', '#3DB368')}
    ${line('M-40 142Q-20 100 14 82', '#237F45', 7)}`
}

/**
 * Two independent groups, so the tilt of -10 degrees applies to the bottle and leaves the duck
 * upright.
 */
export function babyBottle() {
  // The clip rectangle sits 12 units inside the white body on each side (176 - 152 = 24 across,
  // 400 - 376 = 24 down), which leaves the rim of the glass visible around the milk. The milk runs
  // on to y 250 and the clip cuts it at 232. The teat is drawn before the collar, which hides its
  // lower edge.
  return `${oval(0, 262, 230, 18, '#00000018')}
    ${group(
      'translate(-84 0) rotate(-10)',
      shape('M-30-190Q-30-214-14-222-20-262 0-266 20-262 14-222 30-214 30-190Z', '#FFC78F'),
      box(-74, -196, 148, 46, 18, '#5AB8F5'),
      box(-88, -156, 176, 400, 56, '#FFFFFF'),
      `<clipPath id="bottle"><rect x="-76" y="-144" width="152" height="376" rx="46"/></clipPath>
      <g clip-path="url(#bottle)">${shape('M-90-40Q-40-64 0-40T90-40V250H-90Z', '#FFF0C9')}</g>`,
      line('M30-70H62M42-20H62M30 30H62M42 80H62M30 130H62', '#5AB8F5', 9),
      line('M-52-100V160', '#DCEBF7', 13),
    )}
    ${group(
      'translate(136 128)',
      shape(
        'M-104 34Q-116-30-56-40-20-44 6-20 40-16 92-54 108 20 62 84 20 122-44 112-96 100-104 34Z',
        '#FFD23E',
      ),
      disc(-54, -70, 64, '#FFD23E'),
      shape('M-108-76Q-150-84-152-62-148-44-108-50Z', '#FF8A2B'),
      disc(-74, -84, 9, '#3A2B1C'),
      oval(-52, -58, 13, 8, '#FF9F6B'),
      shape('M-14 26Q30 6 58 22 44 66 6 64-14 54-14 26Z', '#F2B81E'),
    )}`
}
