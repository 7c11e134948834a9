/** Lays an advertisement out: ground, motif, headline, message and button. */

import { box, disc, each, group, line, shape } from './shapes.ts'

/**
 * Colours have to be written #RRGGBB: the slanted style appends two digits of opacity to one, and
 * isLight reads three pairs of digits from another.
 */
export interface Advertisement {
  readonly headline: readonly string[]
  readonly message: string
  readonly button: string
  /** Ground above and below, headline, and what stands out. */
  readonly colours: readonly [above: string, below: string, ink: string, pop: string]
  readonly pattern: keyof typeof patterns
  /**
   * Wide and case are missing here, so those two layouts are reached only through the third
   * argument of drawAdvertisement.
   */
  readonly layout: 'above' | 'below' | 'aside' | 'banner' | 'report'
  readonly letters?: 'plain' | 'outlined' | 'marked' | 'slanted'
  readonly motif: (film: number, scene: number) => string
}

/** A moment of a film. A new scene brings new words in; the picture goes on. */
export interface Moment {
  /**
   * Both count seconds. They agree until a later scene begins, and drawAdvertisement relies on
   * that to leave out its beat.
   */
  readonly film: number
  readonly scene: number
}

/** When everything stands in its place. */
export const atRest: Moment = { film: 2, scene: 2 }

const patterns = {
  rays: (seconds: number) =>
    group(
      `rotate(${seconds * 5})`,
      ...Array.from({ length: 12 }, (_, index) =>
        shape(
          'M0 0-130-1100H130Z',
          '#FFFFFF',
          `fill-opacity="0.1" transform="rotate(${index * 30})"`,
        ),
      ),
    ),
  // The 234 dots fill 18 rows of 13. Adding 8.5 turns the row back into a whole number, whose
  // parity moves every second row half a column aside. The radius is 3 up to 2.25 rows from the
  // middle and grows to about 12 in the outermost rows.
  dots: () =>
    each(
      Array.from(
        { length: 234 },
        (_, index) => [(index % 13) - 6, Math.floor(index / 13) - 8.5] as const,
      ),
      ([column, row]) =>
        disc(
          column * 60 + (Math.round(row + 8.5) % 2) * 30,
          row * 78,
          3 + 13 * Math.max(0, Math.abs(row) / 9 - 0.25),
          '#FFFFFF',
          'fill-opacity="0.16"',
        ),
    ),
  // Stripes lie 160 apart, so the shift can start again at 160 without a visible jump: at 6
  // seconds, 180 becomes 20.
  stripes: (seconds: number) =>
    group(
      `rotate(-28) translate(${(seconds * 30) % 160} 0)`,
      ...Array.from({ length: 14 }, (_, index) =>
        box(-1120 + index * 160, -1100, 80, 2200, 0, '#FFFFFF', 'fill-opacity="0.08"'),
      ),
    ),
  // After 5 seconds each ring has grown by 130, to where the next one started, and the growth
  // begins again.
  rings: (seconds: number) =>
    each([0, 1, 2, 3, 4, 5], (index) =>
      disc(
        0,
        0,
        130 + index * 130 + ((seconds * 26) % 130),
        'none',
        'stroke="#FFFFFF" stroke-opacity="0.13" stroke-width="34"',
      ),
    ),
  hills: () =>
    `${disc(240, -470, 300, '#FFFFFF', 'fill-opacity="0.12"')}
     ${disc(-330, -60, 200, '#FFFFFF', 'fill-opacity="0.1"')}
     ${shape('M-700 330Q-380 150-80 300T700 240V1300H-700Z', '#FFFFFF', 'fill-opacity="0.14"')}
     ${shape('M-700 470Q-260 330 60 440T700 380V1300H-700Z', '#FFFFFF', 'fill-opacity="0.16"')}`,
} as const

/**
 * Paints from back to front, since later SVG shapes cover earlier ones. Film time moves the
 * pattern, motif and footer, while scene time brings the headline in, so a new scene changes the
 * words without starting the rest again.
 */
export function drawAdvertisement(
  advertisement: Advertisement,
  { film, scene }: Moment = atRest,
  layout: keyof typeof layouts = advertisement.layout,
) {
  const { colours, pattern, motif } = advertisement
  const [above, below] = colours
  const places = layouts[layout]
  const [width, height] = places.frame
  const [x, y, size] = places.motif
  // When a later scene begins, the motif jumps to 1.14 of its size and settles, to about 1.01
  // after half a second. In the first scene it is still arriving, so it gets no such beat.
  const beat = film === scene ? 1 : 1 + 0.14 * Math.exp(-5 * scene)
  return `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"
      viewBox="${-width / 2} ${-height / 2} ${width} ${height}">
    <linearGradient id="ground" x1="0" y1="0" x2="0.2" y2="1">
      <stop stop-color="${above}"/><stop offset="1" stop-color="${below}"/>
    </linearGradient>
    ${box(-width / 2, -height / 2, width, height, 0, 'url(#ground)')}
    ${group(`translate(${x} ${y})`, patterns[pattern](film))}
    ${group(`translate(${x} ${y}) scale(${size * beat * arrive(film, 0)})`, motif(film, scene))}
    ${headline(advertisement, places, scene)}
    ${places.footer ? footer(advertisement, places.footer, film) : ''}
  </svg>`
}

type Anchor = 'start' | 'middle'

interface Layout {
  readonly frame: readonly [width: number, height: number]
  readonly motif: readonly [x: number, y: number, size: number]
  readonly headline: readonly [x: number, y: number, size: number, anchor: Anchor]
  /**
   * Null leaves out both message and button.
   */
  readonly footer: readonly [x: number, y: number, size: number, anchor: Anchor] | null
}

/** Tall ones keep to the middle: cards cut their ends off, and players write over them. */
const layouts = {
  above: {
    frame: [720, 1280],
    motif: [0, 102, 0.7],
    headline: [0, -388, 0.92, 'middle'],
    footer: [0, 408, 0.92, 'middle'],
  },
  below: {
    frame: [720, 1280],
    motif: [0, -256, 0.74],
    headline: [0, 58, 0.92, 'middle'],
    footer: [0, 408, 0.92, 'middle'],
  },
  aside: {
    frame: [720, 1280],
    motif: [10, 100, 0.78],
    headline: [-300, -388, 0.92, 'start'],
    footer: [0, 408, 0.92, 'middle'],
  },
  wide: {
    frame: [1280, 720],
    motif: [300, 30, 0.95],
    headline: [-570, -170, 0.88, 'start'],
    footer: [-570, 170, 0.95, 'start'],
  },
  /** At the top of a page, behind the phone's clock. */
  banner: {
    frame: [1035, 500],
    motif: [270, 30, 0.6],
    headline: [-410, -84, 0.56, 'start'],
    footer: [-408, 128, 0.6, 'start'],
  },
  report: {
    frame: [1035, 468],
    motif: [280, 0, 0.62],
    headline: [-430, -126, 0.62, 'start'],
    footer: [-428, 118, 0.66, 'start'],
  },
  case: {
    frame: [600, 700],
    motif: [0, 150, 0.58],
    headline: [0, -196, 0.66, 'middle'],
    footer: null,
  },
} as const satisfies Record<string, Layout>

function headline(
  { headline: lines, colours, letters = 'plain' }: Advertisement,
  { headline: [x, y, part, anchor] }: Layout,
  seconds: number,
) {
  const [, below, ink, pop] = colours
  const longest = Math.max(...lines.map(lengthOf))
  // The longest line sets one size for all. Five Chinese characters give 630 / 5 = 126 before the
  // layout's factor; four would give 157.5, so the limit of 148 holds.
  const size = Math.min(148, 630 / longest) * part
  const words = (fill: string, line: string, rest = '') =>
    `<text text-anchor="${anchor}" font-family="Noto Sans CJK SC" font-weight="900"
      font-size="${size}" fill="${fill}" ${rest}>${line}</text>`
  // A bar behind the lower part of the letters, reaching 18 past the text at either end. It has to
  // come before the words, or it would cover them.
  const strip = (line: string) => {
    const width = lengthOf(line) * size + 36
    return box(anchor === 'middle' ? -width / 2 : -18, -size * 0.34, width, size * 0.5, 10, pop)
  }
  return each(lines, (line, index) => {
    const drawn = {
      plain: () => words(index === 0 ? ink : pop, line),
      slanted: () => `<g transform="skewX(-9)">${words(`${below}66`, line, 'x="9" y="9"')}
        ${words(index === 0 ? ink : pop, line)}</g>`,
      outlined: () =>
        `${words(below, line, `y="8" stroke="${below}" stroke-width="26" stroke-linejoin="round"`)}
        ${words(index === 0 ? ink : pop, line)}`,
      marked: () => `${index === lines.length - 1 ? strip(line) : ''}${words(ink, line)}`,
    }[letters]()
    // Lines come in from 900 to the left, 0.2 seconds after one another. As arrive goes past 1,
    // they run some 48 too far to the right before they settle.
    const away = (1 - arrive(seconds, 0.25 + index * 0.2)) * -900
    return group(`translate(${x + away} ${y + size * 0.36 + index * size * 1.2})`, drawn)
  })
}

/** Latin letters and digits take about half the room of a Chinese character. */
function lengthOf(words: string) {
  // Spreading goes by code points, so a surrogate pair counts once. The result is an estimate: AI课
  // gives 0.6 + 0.6 + 1 = 2.2.
  return [...words].reduce((sum, letter) => sum + (letter.charCodeAt(0) < 0x2e80 ? 0.6 : 1), 0)
}

function footer(
  { message, button, colours }: Advertisement,
  [x, y, size, anchor]: NonNullable<Layout['footer']>,
  seconds: number,
) {
  const [, , ink, pop] = colours
  // The button grows from nothing at 0.8 seconds, then swells and shrinks by 3 percent about every
  // 0.9 seconds.
  const beat = arrive(seconds, 0.8) * (1 + 0.03 * Math.sin(seconds * 7))
  const width = lengthOf(button) * 42 + 120
  const onButton = isLight(pop) ? '#2A1B12' : '#FFFFFF'
  // The button is drawn around its own middle so that it scales from there; under left-aligned
  // text it moves right by half its width to line up with the message.
  return group(
    `translate(${x} ${y}) scale(${size})`,
    `<g opacity="${arrive(seconds, 0.6)}"><text y="-52" text-anchor="${anchor}"
      font-family="Noto Sans CJK SC" font-weight="500" font-size="35" fill="${ink}"
      >${message}</text></g>`,
    group(
      `translate(${anchor === 'start' ? width / 2 : 0} 34) scale(${beat})`,
      box(-width / 2, -46, width, 92, 46, pop),
      `<text x="-14" y="15" text-anchor="middle" font-family="Noto Sans CJK SC" font-weight="700"
        font-size="42" fill="${onButton}">${button}</text>`,
      line(`M${width / 2 - 46}-13l13 13-13 13`, onButton, 7),
    ),
  )
}

function isLight(colour: string) {
  const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((at) =>
    Number.parseInt(colour.slice(at, at + 2), 16),
  )
  // Green weighs most, as eyes see it brightest. #FFD000 gives 76.5 + 124.8 + 0 = 201.3 and so
  // gets dark text.
  return red * 0.3 + green * 0.6 + blue * 0.1 > 150
}

/** From 0 to 1 within half a second, a little past it and back. */
function arrive(seconds: number, start: number) {
  // Runs from -1 at the start to 0 after 0.55 seconds and is held at those ends. The curve below
  // turns this into 0 and 1, with a peak of about 1.05 after 0.35 seconds.
  const part = Math.min(1, Math.max(0, (seconds - start) / 0.55)) - 1
  return 1 + 2.2 * part ** 3 + 1.2 * part ** 2
}
