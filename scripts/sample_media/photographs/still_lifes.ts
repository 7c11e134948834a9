/** Things on a table, lit by a window, rendered by ray marching through signed distance fields. */

import {
  add,
  blend,
  type Colour,
  clamp,
  distance,
  hills,
  type Point,
  paint,
  rough,
  type Scene,
  smooth,
} from './light.ts'

interface Thing {
  /** The signed distance of a point from the surface, negative inside. */
  readonly away: (x: number, y: number, z: number) => number
  /**
   * Receives the point that was hit in the coordinates of the whole scene, not relative to the
   * thing, and returns linear light before shading.
   */
  readonly colour: (x: number, y: number, z: number) => Colour
  /** The reflectivity: how much of the window shows on it. */
  readonly shine: number
}

interface StillLife {
  /**
   * Eye and focus must not lie straight above each other: look crosses the view with the vertical,
   * and a zero result can't be scaled to length 1.
   */
  readonly eye: Point
  readonly focus: Point
  /** Larger is closer. */
  readonly zoom: number
  /**
   * The direction towards the light, not a place. Its length doesn't matter, because look scales
   * it to 1.
   */
  readonly window: Point
  /**
   * Colour for rays that meet nothing. The height is that of the picture, from -0.5 to 0.5.
   */
  readonly backdrop: (height: number) => Colour
  /**
   * Where two things are equally near, the earlier one gives the colour.
   */
  readonly things: readonly Thing[]
}

const ball = (x: number, y: number, z: number, radius: number) =>
  Math.sqrt(x * x + y * y + z * z) - radius

/** An upright cylinder around the origin with soft edges. */
function drum(x: number, y: number, z: number, radius: number, height: number, soft: number) {
  // The radius is shrunk by soft here and the whole shape grown by it at the end, which rounds the
  // edges without changing the size. The height is the full one, unlike the sizes that brick
  // takes.
  const side = distance(x, z) - radius + soft
  const end = Math.abs(y) - height / 2 + soft
  return Math.min(Math.max(side, end), 0) + distance(Math.max(side, 0), Math.max(end, 0)) - soft
}

/**
 * The sizes are halves, counted from the middle: 0.95 makes a side of 1.9. The soft edge stays
 * within them.
 */
function brick(x: number, y: number, z: number, [width, height, depth]: Point, soft: number) {
  const [a, b, c] = [
    Math.abs(x) - width + soft,
    Math.abs(y) - height + soft,
    Math.abs(z) - depth + soft,
  ]
  const outside = Math.sqrt(Math.max(a, 0) ** 2 + Math.max(b, 0) ** 2 + Math.max(c, 0) ** 2)
  // The first term counts only inside, where it is negative; outside, the second gives the
  // distance to the nearest face, edge or corner.
  return Math.min(Math.max(a, b, c), 0) + outside - soft
}

const unit = ([x, y, z]: Point): Point => {
  const length = Math.sqrt(x * x + y * y + z * z)
  return [x / length, y / length, z / length]
}

const cross = (a: Point, b: Point): Point => [
  a[1] * b[2] - a[2] * b[1],
  a[2] * b[0] - a[0] * b[2],
  a[0] * b[1] - a[1] * b[0],
]

const table: Thing['away'] = (_x, y) => y

/**
 * Sets up the camera once and returns a scene that does the work for each point: walk along the
 * ray, find the thing that was hit, then add up light, shadow and gloss. The scene takes no time,
 * so these pictures stand still.
 */
function look({ eye, focus, zoom, window, backdrop, things }: StillLife): Scene {
  const ahead = unit([focus[0] - eye[0], focus[1] - eye[1], focus[2] - eye[2]])
  const right = unit(cross(ahead, [0, 1, 0]))
  const up = cross(right, ahead)
  const light = unit(window)
  const nearest = (x: number, y: number, z: number) => {
    let least = Number.POSITIVE_INFINITY
    for (const thing of things) least = Math.min(least, thing.away(x, y, z))
    return least
  }
  return (across, high) => {
    // Zoom is the distance to the picture plane. At 1.75 the top edge, 0.5 up, lies about 16
    // degrees above the middle.
    const [dx, dy, dz] = unit([
      ahead[0] * zoom + right[0] * across + up[0] * high,
      ahead[1] * zoom + right[1] * across + up[1] * high,
      ahead[2] * zoom + right[2] * across + up[2] * high,
    ])
    let walked = 0
    let gap = 1
    // The nearest distance tells how far the ray may go without passing through a surface. Only
    // nine tenths of it is walked, because bumps and cuts make some distances inexact. The loop
    // ends on a surface, beyond 30, or after 110 steps, in which case the last place counts as a
    // hit.
    for (let step = 0; step < 110 && gap > 0.0008 && walked < 30; step += 1) {
      gap = nearest(eye[0] + dx * walked, eye[1] + dy * walked, eye[2] + dz * walked)
      walked += gap * 0.9
    }
    // Also the way out for an empty list of things, whose nearest distance is infinite; the reduce
    // below would throw on it.
    if (walked >= 30) return backdrop(high)
    const [x, y, z] = [eye[0] + dx * walked, eye[1] + dy * walked, eye[2] + dz * walked]
    const thing = things.reduce((best, other) =>
      other.away(x, y, z) < best.away(x, y, z) ? other : best,
    )
    const near = 0.002
    const here = thing.away(x, y, z)
    // The surface faces the way in which the distance grows fastest, found by small steps along
    // the three axes.
    const [nx, ny, nz] = unit([
      thing.away(x + near, y, z) - here,
      thing.away(x, y + near, z) - here,
      thing.away(x, y, z + near) - here,
    ])
    let shadow = 1
    // Walks towards the light and remembers the narrowest passage. A gap of 0.1 after a way of 1
    // leaves 0.7 of the light, so shadows get soft edges. The start at 0.03 keeps the surface from
    // shading itself, and the least step of 0.025 keeps the loop moving when the gap is zero or
    // negative.
    for (let way = 0.03; way < 6 && shadow > 0.01; ) {
      const free = nearest(x + light[0] * way, y + light[1] * way, z + light[2] * way)
      shadow = Math.min(shadow, (7 * free) / way)
      way += Math.max(0.025, free * 0.8)
    }
    let corner = 1
    for (const reach of [0.05, 0.12, 0.25, 0.45]) {
      // Darkens corners. Over an open plane the distance equals the reach and nothing is taken
      // off; a fully blocked reach takes off 0.2, so four leave 0.2, the floor used below.
      corner -= (0.2 * (reach - nearest(x + nx * reach, y + ny * reach, z + nz * reach))) / reach
    }
    const facing = Math.max(0, nx * light[0] + ny * light[1] + nz * light[2])
    // Halfway between the directions to the light and to the eye; the highlight is strongest where
    // the surface faces it.
    const [hx, hy, hz] = unit([light[0] - dx, light[1] - dy, light[2] - dz])
    const mirror = Math.max(0, nx * hx + ny * hy + nz * hz)
    // Near 0 where the surface faces the eye and 1 at a grazing angle, so outlines shine more.
    const rim = (1 + Math.min(0, nx * dx + ny * dy + nz * dz)) ** 4
    const colour = thing.colour(x, y, z)
    const sun = 1.12 * facing * clamp(shadow)
    const room = (0.34 + 0.16 * ny) * Math.max(0.2, corner)
    // Sunlight loses some blue and the light of the room gains some, so shadows look cooler than
    // lit sides.
    const lit: Colour = [
      colour[0] * (sun + room),
      colour[1] * (sun * 0.95 + room * 1.02),
      colour[2] * (sun * 0.86 + room * 1.12),
    ]
    // The highlight disappears in shadow, but the shine at the outline stays.
    const gloss = thing.shine * (mirror ** 60 * 1.6 * clamp(shadow) + rim * 0.35)
    return add(lit, [1, 0.98, 0.94], gloss)
  }
}

const orange = (x: number, y: number, z: number, radius: number): Thing => ({
  away: (px, py, pz) => {
    const bare = ball(px - x, py - y, pz - z, radius)
    // The costly dimples matter only close to the peel, so farther points get the plain ball.
    if (bare > 0.05) return bare
    return bare + 0.004 * hills((px - x) * 45 + (pz - z) * 20, (py - y) * 45 + (pz - z) * 33)
  },
  colour: (px, py, pz) => {
    // A small spot off the middle, on the upper half only; without the test for y it would show
    // below as well.
    const stalk = distance(px - x - 0.08, pz - z - 0.05) < 0.045 && py > y
    if (stalk) return paint('#5C6B2A')
    return blend(paint('#FF8A12'), paint('#FFA62B'), rough(px * 5, py * 5 + pz * 4, 3))
  },
  shine: 0.4,
})

/** Oranges beside a bowl, on linen. */
export const oranges = look({
  eye: [0.3, 2.5, 5.2],
  focus: [0.05, 0.5, 0],
  zoom: 1.75,
  window: [-0.8, 1, 0.35],
  backdrop: () => paint('#7C9A94'),
  things: [
    {
      away: table,
      colour: (x, _y, z) => {
        const thread =
          0.94 + 0.05 * Math.sin(x * 210) * Math.sin(z * 210) + 0.05 * hills(x * 30, z * 4)
        // Adding 20.1 keeps the remainder positive over the visible cloth. A stripe about 0.1 wide
        // comes every 0.9, slanted by the share of z.
        const stripe = smooth(0.05, 0.04, Math.abs(((x + z * 0.35 + 20.1) % 0.9) - 0.45))
        const linen = blend(paint('#EFE6D6'), paint('#6F8FA8'), stripe * 0.75)
        return [linen[0] * thread, linen[1] * thread, linen[2] * thread]
      },
      shine: 0,
    },
    { away: (_x, _y, z) => z + 3.4, colour: () => paint('#86A59E'), shine: 0 },
    {
      away: (x, y, z) => {
        // The absolute value turns the ball into a shell 0.07 thick, and the maximum below cuts it
        // off above 0.78.
        const shell = Math.abs(ball(x + 0.45, y - 1.02, z + 0.2, 1)) - 0.035
        return Math.max(shell, y - 0.78) * 0.9
      },
      colour: (_x, y) => (y > 0.7 ? paint('#D9D2C2') : paint('#3E6C8F')),
      shine: 0.5,
    },
    orange(-0.82, 0.72, -0.1, 0.4),
    orange(-0.08, 0.74, -0.16, 0.41),
    orange(-0.5, 0.68, 0.34, 0.38),
    orange(-0.46, 1.2, -0.06, 0.39),
    orange(1.12, 0.4, 0.42, 0.41),
    orange(1.66, 0.38, -0.36, 0.39),
  ],
})

/** A bottle of lotion as a shop would show it. */
export const lotionBottle = look({
  eye: [0, 1.7, 6.4],
  focus: [0, 1.12, 0],
  zoom: 2.3,
  window: [-0.7, 1, 0.8],
  backdrop: () => paint('#F3C4BC'),
  things: [
    { away: table, colour: () => paint('#F0B9B0'), shine: 0 },
    { away: (_x, _y, z) => z + 2.6, colour: () => paint('#F5C8C0'), shine: 0 },
    {
      away: (x, y, z) => drum(x, y - 0.16, z, 1.12, 0.32, 0.03),
      colour: () => paint('#FBE9E2'),
      shine: 0.05,
    },
    {
      away: (x, y, z) => drum(x - 1.05, y - 0.5, z + 1.1, 0.5, 1, 0.03),
      colour: () => paint('#E79C92'),
      shine: 0.05,
    },
    {
      away: (x, y, z) => ball(x + 0.72, y - 0.54, z - 0.42, 0.22),
      colour: () => paint('#F6D9A8'),
      shine: 0.3,
    },
    {
      // The parts stand on each other by their middles and heights: the base ends at 0.32, where
      // this body begins, and the body ends at 1.72, just inside the neck that starts at 1.7.
      // Moving one means moving those above it.
      away: (x, y, z) => drum(x, y - 1.02, z, 0.46, 1.4, 0.12),
      colour: (x, y, z) => {
        // Without z > 0 the label would also appear on the back.
        const label = z > 0 && Math.abs(x) < 0.3 && Math.abs(y - 0.98) < 0.36
        if (!label) return blend(paint('#2E8F7E'), paint('#57B8A2'), y - 0.5)
        // Each row holds the height, half the width and half the thickness of a printed line.
        const line = [
          [1.2, 0.17, 0.02],
          [1.1, 0.22, 0.008],
          [0.78, 0.15, 0.006],
          [0.73, 0.18, 0.006],
        ].some(
          ([height = 0, width = 0, thick = 0]) =>
            Math.abs(y - height) < thick && Math.abs(x) < width,
        )
        const leaf = distance(x * 1.8, y - 0.94) < 0.08
        return line || leaf ? paint('#2E6F62') : paint('#FFFDF6')
      },
      shine: 0.7,
    },
    {
      away: (x, y, z) => drum(x, y - 1.8, z, 0.17, 0.2, 0.02),
      colour: () => paint('#E9B95F'),
      shine: 0.9,
    },
    {
      away: (x, y, z) => drum(x, y - 2.02, z, 0.25, 0.3, 0.04),
      colour: () => paint('#FFFDF8'),
      shine: 0.5,
    },
    {
      away: (x, y, z) => brick(x + 0.25, y - 2.1, z, [0.24, 0.05, 0.07], 0.04),
      colour: () => paint('#FFFDF8'),
      shine: 0.5,
    },
  ],
})

/** A cup of coffee on a wooden table. */
export const coffeeCup = look({
  eye: [0.5, 5.4, 3.6],
  focus: [0.12, 0.3, 0],
  zoom: 1.9,
  window: [-1, 1, -0.55],
  backdrop: () => paint('#4A3020'),
  things: [
    {
      away: table,
      colour: (x, _y, z) => {
        const plank = Math.floor((z + 20) / 0.95)
        // This is 1 on the wood and 0 in the joint, so the blend below lets the dark colour
        // through only between planks.
        const seam = smooth(0.02, 0.008, Math.abs(((z + 20) % 0.95) - 0.475) - 0.455 + 0.02)
        const rings = rough(x * 0.9 + plank * 7, z * 9 + rough(x * 1.6, z * 2 + plank, 3) * 4, 4)
        const fibre = hills(x * 5, z * 120)
        const wood = blend(paint('#7A4A2A'), paint('#C08A56'), rings * 0.95 + fibre * 0.12)
        return blend(paint('#2E1A0E'), wood, 0.15 + 0.85 * seam)
      },
      shine: 0.04,
    },
    {
      // The maximum with a negated distance cuts the second shape out of the first, here the
      // hollow of the saucer.
      away: (x, y, z) =>
        Math.max(drum(x, y - 0.07, z, 1.5, 0.12, 0.05), -drum(x, y - 0.18, z, 1.3, 0.16, 0.05)),
      colour: () => paint('#F4F1EA'),
      shine: 0.4,
    },
    {
      away: (x, y, z) => {
        const round = drum(x, y - 0.62, z, 0.86, 1, 0.08)
        const hollow = drum(x, y - 0.8, z, 0.78, 1.1, 0.06)
        const ring = distance(distance(x - 1, y - 0.62) - 0.3, z) - 0.07
        // The handle is cut off at 0.82 from the axis, in the middle of the cup's wall between
        // 0.78 and 0.86. So it joins the wall without showing inside.
        return Math.min(Math.max(round, -hollow), Math.max(ring, -distance(x, z) + 0.82))
      },
      colour: () => paint('#F7F4EE'),
      shine: 0.5,
    },
    {
      // A radius slightly larger than the hollow's 0.78 lets the coffee meet the wall without a
      // gap. Its top lies at 0.95, under the rim at 1.12.
      away: (x, y, z) => drum(x, y - 0.6, z, 0.79, 0.7, 0.01),
      colour: (x, _y, z) => {
        const side = (x * 0.8 + z * 0.6) / 0.4
        const along = 0.12 + (x * 0.6 - z * 0.8) / 0.4
        // The curve of a heart, turned and scaled by the two lines above. With both values at 0
        // the left side is -1 and the right 0, so that point is inside.
        const heart = (side * side + along * along - 1) ** 3 < side * side * along ** 3
        const swirl = 0.5 + 0.5 * Math.sin(distance(x, z) * 46 + rough(x * 4, z * 4, 3) * 5)
        const foam = blend(paint('#8A5026'), paint('#B97A42'), 0.3 + 0.3 * swirl)
        return heart ? blend(paint('#F3DFC2'), foam, 0.12 * swirl) : foam
      },
      shine: 0.12,
    },
  ],
})

const macaron = (x: number, y: number, z: number, code: string): Thing => ({
  away: (px, py, pz) => {
    const [dx, dy, dz] = [px - x, py - y, pz - z]
    // Folding the height draws both shells with one drum, from 0.07 to 0.27 above and below the
    // middle. A macaron is thus 0.54 high, the step between stacked ones: 0.39, 0.93, 1.47. The
    // lowest rests on the board's top at 0.12.
    const shells = drum(dx, Math.abs(dy) - 0.17, dz, 0.46, 0.2, 0.09)
    return Math.min(shells, drum(dx, dy, dz, 0.42, 0.2, 0.03))
  },
  colour: (px, py, pz) => {
    // Bands by distance from the middle height: filling below 0.075, a ruffled foot up to 0.12,
    // then the smooth shell.
    const part = Math.abs(py - y)
    if (part < 0.075) return paint('#FFF4E4')
    const foot = part < 0.12 ? 0.35 * hills(px * 60 + pz * 50, py * 60) : 0
    return blend(paint(code), paint('#FFFFFF'), 0.1 + foot)
  },
  shine: 0.12,
})

/** Macarons on a marble board. */
export const macarons = look({
  eye: [-0.8, 2.3, 5],
  focus: [0, 0.75, 0],
  zoom: 1.75,
  window: [0.8, 1, 0.4],
  backdrop: () => paint('#DDE7E3'),
  things: [
    { away: table, colour: () => paint('#BFD4CC'), shine: 0 },
    { away: (_x, _y, z) => z + 3, colour: () => paint('#CFE0D9'), shine: 0 },
    {
      away: (x, y, z) => brick(x, y - 0.06, z, [1.9, 0.06, 1], 0.04),
      colour: (x, _y, z) => {
        // Veins run where the noise passes 0.5; beyond 0.0625 from it the stone has its full light
        // colour.
        const vein = Math.abs(rough(x * 1.3 + 4, z * 2.1, 5) - 0.5)
        return blend(paint('#8E9499'), paint('#F6F5F2'), vein * 16)
      },
      shine: 0.35,
    },
    macaron(-1.05, 0.39, 0.1, '#F08AA0'),
    macaron(-1, 0.93, 0.06, '#F5C84C'),
    macaron(0, 0.39, -0.2, '#8CCB8A'),
    macaron(0.05, 0.93, -0.16, '#B48AD6'),
    macaron(-0.02, 1.47, -0.2, '#F08AA0'),
    macaron(1.05, 0.39, 0.1, '#7FB6E0'),
    macaron(0.35, 0.39, 0.68, '#F5A25C'),
  ],
})

/** A parcel with a ribbon. */
export const gift = look({
  eye: [2.2, 2.9, 5],
  focus: [0, 0.85, 0],
  zoom: 1.5,
  window: [-0.7, 1, 0.6],
  backdrop: () => paint('#F2D9A0'),
  things: [
    { away: table, colour: () => paint('#F0CF8A'), shine: 0 },
    {
      away: (x, y, z) =>
        Math.min(
          brick(x, y - 0.55, z, [0.95, 0.55, 0.95], 0.03),
          brick(x, y - 1.2, z, [1.02, 0.16, 1.02], 0.03),
        ),
      colour: (x, y, z) => {
        // The ribbon is only painted on, as a band along each axis, so it runs over the lid and
        // down the sides.
        if (Math.min(Math.abs(x), Math.abs(z)) < 0.13) return paint('#FFF3D6')
        // Picks the two coordinates that lie in the face that was hit: the lid's top above 1.34,
        // otherwise the side's width and the height. Otherwise the dots would stretch into lines.
        const [across, up] = y > 1.34 ? [x, z] : [Math.abs(x) > Math.abs(z) ? z : x, y]
        const dot = distance(((across + 9) % 0.3) - 0.15, ((up + 9.1) % 0.3) - 0.15)
        return blend(paint('#FFFFFF'), paint('#2F7D86'), smooth(0.035, 0.045, dot))
      },
      shine: 0.15,
    },
    ...[-1, 1].map(
      (side): Thing => ({
        away: (x, y, z) => {
          // The side mirrors one loop to the left and right, and both rise outwards.
          const [along, up] = [side * x - 0.3, y - 1.56 - side * x * 0.25]
          // Squeezing the height by 1.7 makes distances too large, so they are scaled back to keep
          // the ray from stepping through the thin band.
          const loop = Math.abs(distance(along, up * 1.7) - 0.27) * 0.55
          return Math.max(loop - 0.02, Math.abs(z) - 0.13) * 0.8
        },
        colour: () => paint('#FFE9BE'),
        shine: 0.4,
      }),
    ),
    {
      away: (x, y, z) => ball(x, y - 1.5, z, 0.13),
      colour: () => paint('#FFE2A8'),
      shine: 0.4,
    },
  ],
})

/** An open jar of face cream between stones. */
export const faceCream = look({
  eye: [0.2, 2.6, 5],
  focus: [0, 0.45, 0],
  zoom: 2.1,
  window: [0.9, 1, 0.2],
  backdrop: () => paint('#C9D6E6'),
  things: [
    {
      // Ripples in rings around the jar, which stands at the origin.
      away: (x, y, z) => y - 0.02 * Math.sin(distance(x, z) * 16),
      colour: (x, _y, z) => blend(paint('#E4DCCB'), paint('#F4EEE2'), hills(x * 90, z * 90)),
      shine: 0,
    },
    {
      // The hollow starts at 0.55, and the cream reaches down to 0.4 and slightly into the wall,
      // so no gap opens between them.
      away: (x, y, z) =>
        Math.max(drum(x, y - 0.42, z, 0.85, 0.8, 0.1), -drum(x, y - 0.8, z, 0.68, 0.5, 0.04)),
      colour: () => paint('#5D87B8'),
      shine: 0.8,
    },
    {
      away: (x, y, z) => {
        // Adding the angle turns rings into a spiral. Its factor must be a whole number, or a seam
        // would show where the angle jumps from one end of its range to the other.
        const swirl = 0.035 * Math.sin(distance(x, z) * 20 + Math.atan2(z, x) * 2)
        return (drum(x, y - 0.55, z, 0.7, 0.3, 0.05) - swirl) * 0.7
      },
      colour: () => paint('#FFFAF2'),
      shine: 0.3,
    },
    {
      away: (x, y, z) => drum(x - 1.25, y - 0.16, z - 0.55, 0.62, 0.24, 0.05),
      colour: () => paint('#E9C98F'),
      shine: 0.9,
    },
    {
      // Scaling the coordinates flattens the ball into a pebble about 0.51 by 0.28 by 0.36 from
      // its middle. The factor 0.75 makes up for the height scaled by 1.3, which would otherwise
      // overstate the distance.
      away: (x, y, z) => ball((x + 1.35) * 0.7, (y - 0.2) * 1.3, z - 0.1, 0.36) * 0.75,
      colour: (x, y, z) =>
        blend(paint('#7C858F'), paint('#A8B0B8'), rough(x * 9, y * 9 + z * 7, 4)),
      shine: 0.1,
    },
    {
      away: (x, y, z) => ball((x + 1.05) * 0.8, (y - 0.12) * 1.3, z - 0.8, 0.2) * 0.75,
      colour: (x, y, z) =>
        blend(paint('#C9C3BA'), paint('#EDE8E0'), rough(x * 9, y * 9 + z * 7, 4)),
      shine: 0.1,
    },
  ],
})
