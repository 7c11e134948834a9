/** Motifs of journeys, cars and homes. */

import { box, disc, each, group, line, oval, shape, spark, swing } from '../shapes.ts'

/**
 * Returns an SVG fragment that depends on seconds alone, so the same time draws the same frame.
 * The strings are painted in order: pale frame, clipped view, outline, then the aeroplane. The
 * aeroplane stands outside the clipped group, which is why it may overlap the frame. The clip is
 * found by the id "view", so that id must stay unique in the SVG that holds the fragment.
 */
export function islandWindow(seconds: number) {
  const view = box(-170, -235, 340, 470, 165, '#FFFFFF')
  const cloud = (x: number, y: number, size: number) =>
    group(
      `translate(${x} ${y}) scale(${size})`,
      box(-60, -16, 120, 34, 17, '#FFFFFF'),
      disc(-18, -20, 27, '#FFFFFF'),
      disc(20, -14, 21, '#FFFFFF'),
    )
  // The x of a cloud runs from 260 down to -300 and starts again after 560 units. With start 90
  // and speed 46 it begins at 170 and wraps after about 10.2 seconds. A cloud reaches at most 54
  // units to either side at scale 0.9, so both ends of the run lie beyond the clip edges at -170
  // and 170 and the jump can't be seen.
  const drift = (start: number, speed: number) => 260 - ((start + seconds * speed) % 560)
  const sway = 3 * swing(seconds, 2.4)
  // The leaf begins at the origin, so each rotation turns it about its stem, which sits where the
  // trunk ends, at -4 -140.
  const leaf = 'M0 0Q40-46 104-20 56-22 0 0Z'
  // Each wave line shifts by up to 80 units, exactly one period of its repeated curve, so the wrap
  // shows no jump. Its start stays between -260 and -180, left of the clip edge, and seven periods
  // reach past the right edge.
  return `${box(-232, -298, 464, 596, 220, '#FFFFFF')}${box(-206, -272, 412, 544, 196, '#D8E4F0')}
    <clipPath id="view">${view}</clipPath>
    <g clip-path="url(#view)">
      ${box(-180, -240, 360, 320, 0, '#6FD0FF')}${disc(92, -130, 48, '#FFE27A')}
      ${cloud(drift(90, 46), -150, 0.9)}${cloud(drift(330, 30), -70, 0.7)}
      ${box(-180, 50, 360, 200, 0, '#12A5C8')}
      ${each([80, 120, 166], (y, index) =>
        line(
          `M${-260 + ((seconds * 24 + index * 30) % 80)} ${y}${'q20-14 40 0t40 0'.repeat(7)}`,
          '#FFFFFF66',
          6,
        ),
      )}
      ${oval(-30, 92, 120, 34, '#FFE1A0')}${oval(-30, 84, 88, 22, '#FFD07A')}
      ${group(
        `translate(-36 84) rotate(${sway})`,
        line('M0 0Q14-70-4-140', '#9A5B2C', 17),
        group(
          'translate(-4 -140)',
          ...[-28, 24, 74, 132, 196].map((angle) =>
            shape(leaf, angle > 90 ? '#14935A' : '#1DB56F', `transform="rotate(${angle})"`),
          ),
          disc(4, 10, 10, '#7A431D'),
          disc(-10, 12, 9, '#7A431D'),
        ),
      )}
    </g>
    ${box(-170, -235, 340, 470, 165, 'none', 'stroke="#BCCEE0" stroke-width="8"')}
    ${group(
      `translate(${206 + 10 * swing(seconds, 3)} ${-262 - 10 * swing(seconds, 3)}) rotate(-24) scale(1.25)`,
      shape('M-92 0Q-92-20-60-20H52Q96-18 100 0 96 18 52 18H-60Q-92 18-92 0Z', '#FF6B4A'),
      shape('M-8-4 -58 74H-26L46 0ZM-14-14-42-56H-18L28-16Z', '#D94A2C'),
      shape('M-90-6-112-54H-84L-56-14Z', '#D94A2C'),
      each([-30, -6, 18, 42], (x) => disc(x, -4, 5.5, '#FFFFFF')),
    )}`
}

/**
 * Only the body group takes the bounce. Wheels, shadow and light beam are placed outside it, so
 * the tyres stay on the ground: centre 96 plus radius 56 gives 152, the middle of the shadow.
 */
export function electricCar(seconds: number) {
  // Three bars cross at the hub, 60 degrees apart, and only their group turns. The plain discs
  // need no rotation, and the last one covers the crossing.
  const wheel = (x: number) =>
    group(
      `translate(${x} 96)`,
      disc(0, 0, 56, '#20242E'),
      disc(0, 0, 34, '#DDE4EE'),
      group(
        `rotate(${seconds * 420})`,
        line('M0-27V27M-23.4-13.5 23.4 13.500M-23.4 13.5 23.4-13.5', '#7F8BA0', 9),
      ),
      disc(0, 0, 9, '#20242E'),
    )
  const bounce = 2.5 * swing(seconds, 0.5)
  return `${oval(0, 152, 300, 18, '#00000030')}
    ${group(
      `translate(0 ${bounce})`,
      shape(
        'M-288 84Q-300 12-232-8L-160-22Q-96-112 10-114 112-114 170-26 262-14 282 26 296 62 284 92 280 104 264 104H-262Q-284 104-288 84Z',
        '#FFFFFF',
      ),
      shape('M-288 60H288Q290 104 264 104H-262Q-284 104-288 60Z', '#D5DEEA'),
      shape('M-126-24Q-74-88 0-90V-24Z', '#27324A'),
      shape('M14-90Q88-90 134-24H14Z', '#27324A'),
      shape('M-92-30-44-78H-14L-66-30ZM40-30 78-74 98-58 70-30Z', '#FFFFFF2E'),
      line('M8-20V80M-110-14Q-118 50-96 84', '#AEBBCD', 4),
      line('M-34 6H-10M86 6H110', '#8E9CB2', 8),
      shape('M250 2Q282 12 284 36H256Q244 20 250 2Z', '#FFD65C'),
      box(-290, 22, 34, 16, 8, '#FF4D5E'),
    )}
    ${wheel(-176)}${wheel(176)}
    ${shape('M286 18 640-20V120L288 40Z', '#FFE9A01F')}`
}

/**
 * Takes no time, so the picture stands still. Later shapes cover earlier ones: the seat hides the
 * lower part of the back, and the cushions lie on both. Each cushion's box is centred on its
 * group's origin, so it tilts about its own middle. The leaves grow from 248 124, just below the
 * pot's rim at 120.
 */
export function livingRoom() {
  return `${box(-290, 196, 580, 26, 13, '#00000018')}
    ${box(-116, -262, 232, 150, 10, '#FFFFFF')}${box(-100, -246, 200, 118, 4, '#FFD9A8')}
    ${disc(44, -206, 22, '#FF8A5C')}${shape('M-100-128-42-196 4-150 34-176 100-128Z', '#4E8F7A')}
    ${line('M-236 200V-118', '#54402F', 10)}${shape('M-290-96-262-188H-210L-182-96Z', '#FFE08C')}
    ${oval(-236, 202, 46, 10, '#54402F')}
    ${box(-178, -52, 330, 170, 44, '#E9683F')}${box(-8, -52, 4, 130, 2, '#C84F2A')}
    ${box(-208, 26, 390, 130, 36, '#F57F55')}
    ${box(-224, 4, 74, 164, 34, '#D9582F')}${box(124, 4, 74, 164, 34, '#D9582F')}
    ${box(-176, 160, 18, 42, 6, '#54402F')}${box(132, 160, 18, 42, 6, '#54402F')}
    ${group('translate(-74 22) rotate(-10)', box(-46, -46, 92, 92, 18, '#FFE9CF'))}
    ${group('translate(60 26) rotate(8)', box(-42, -42, 84, 84, 18, '#2F7F73'))}
    ${shape('M222 202 212 120H284L274 202Z', '#FFFFFF')}
    ${each([-50, -18, 16, 48], (angle) =>
      shape(
        'M0 0Q-40-70 0-150 40-70 0 0Z',
        angle > 0 ? '#2F9B62' : '#3DB878',
        `transform="translate(248 124) rotate(${angle})"`,
      ),
    )}`
}

/**
 * Also a still picture. The light middle panel of the canopy repeats the scallop points -98, 0 and
 * 98 of the full canopy, so both paths must change together or their lower edges part. The pole
 * ends at -20, below the roof's peak at -40, and the roof painted later hides its foot.
 */
export function umbrellaHouse() {
  return `${line('M0-250V-20', '#FFFFFF', 14)}
    ${shape('M-290-20C-290-180-150-256 0-256S290-180 290-20Q242-62 194-20 146-62 98-20 49-62 0-20-49-62-98-20-146-62-194-20-242-62-290-20Z', '#FF7A59')}
    ${shape('M-98-20C-96-140-60-240 0-256 60-240 96-140 98-20 49-62 0-20-49-62-98-20Z', '#FFA88F')}
    ${disc(0, -262, 12, '#FFFFFF')}
    ${each([-250, -170, 190, 262], (x, index) =>
      line(`M${x} ${-300 + index * 22}l-12 40`, '#FFFFFF8C', 9),
    )}
    ${box(-130, 70, 260, 176, 8, '#FFF4E3')}${shape('M-168 82 0-40 168 82Z', '#3B5BDB')}
    ${shape('M0-40 168 82H0Z', '#2C46B4')}
    ${box(-32, 146, 64, 100, 8, '#9A5B2C')}${disc(18, 200, 6, '#FFD65C')}
    ${box(-106, 110, 50, 50, 6, '#8FD4FF')}${box(56, 110, 50, 50, 6, '#8FD4FF')}
    ${line('M-81 110v50M-106 135h50M81 110v50M56 135h50', '#FFFFFF', 6)}
    ${shape('M0 62C-10 48-34 48-34 70-34 90-8 102 0 110 8 102 34 90 34 70 34 48 10 48 0 62Z', '#FF5C7A')}
    ${box(-240, 242, 480, 24, 12, '#1F9D6B')}
    ${disc(-190, 214, 36, '#2BB57E')}${disc(190, 218, 30, '#2BB57E')}${spark(210, 20, 22, '#FFE38A')}`
}
