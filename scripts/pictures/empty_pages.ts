/** Pictures for empty pages: small things with a face, waiting patiently. */

import { colours, glyph, type Picture } from './picture.ts'

/**
 * One set of colours for a whole picture. The helpers below take the set as a whole, so the same
 * shapes can be drawn for a light or a dark page. In each of the three sets detail lies between
 * body and edge in brightness, which keeps inner marks weaker than the outline.
 */
interface Tones {
  readonly ground: string
  readonly body: string
  readonly edge: string
  readonly detail: string
  readonly face: string
  readonly spark: string
}

const onWhite: Tones = {
  ground: '#E6EAF0',
  body: '#FFFFFF',
  edge: '#C3CDDA',
  detail: '#DCE3EC',
  face: '#7D8A9C',
  spark: colours.accent,
}

/**
 * Here the edge is lighter than the body, the reverse of onWhite, so that the outline still stands
 * out on a dark page.
 */
const onBlack: Tones = {
  ground: '#1D1F23',
  body: '#2B2E34',
  edge: '#555B66',
  detail: '#3E434C',
  face: '#A6AEBB',
  spark: '#20DCD8',
}

/** For pictures that appear on light and on dark pages. */
const onBoth: Tones = {
  ground: '#8A94A31F',
  body: '#D5DCE6',
  edge: '#97A3B3',
  detail: '#B6C0CD',
  face: '#5E6B7D',
  spark: '#2E9BFF',
}

/**
 * Paths around the middle of the face, which face() moves into place. As y grows downwards, a
 * mouth whose control point is at +4 sags into a smile, and one at -4 arches into a frown. Open
 * eyes are strokes just 1 long that round caps turn into dots, while sleeping eyes are real
 * curves. The keys are also the type of face()'s mood, so a new entry can be used at once.
 */
const moods = {
  content: { eyes: 'M-9-3v1M9-3v1', mouth: 'M-5 6q5 4 10 0' },
  worried: { eyes: 'M-8-3v1M8-3v1', mouth: 'M-4 8q4-4 8 0' },
  asleep: { eyes: 'M-12-3q3 3 6 0M6-3q3 3 6 0', mouth: 'M-2 6q2 1.5 4 0' },
}

/**
 * SVG paints in order, so each scene starts with its ground and puts the face over the body it
 * belongs to. The two small-canvas scenes are tight: page_empty_icon.png shrinks the sheet by 0.41
 * and moves it down 4, which puts the ground's lower edge at 71 × 0.41 + 4 = 33.1, just inside the
 * 34 below the middle. In account_fail.png it ends at 71 + 8 = 79 of 80.
 */
export const emptyPages: readonly Picture[] = [
  {
    file: 'empty_page_no_content_white.webp',
    size: [200, 200],
    drawing: sheet(onWhite),
  },
  {
    file: 'empty_page_no_content_black.webp',
    size: [200, 200],
    drawing: sheet(onBlack),
  },
  {
    file: 'empty_page_no_network_white.webp',
    size: [200, 200],
    drawing: pulledPlug(onWhite),
  },
  {
    file: 'empty_page_no_network_black.webp',
    size: [200, 200],
    drawing: pulledPlug(onBlack),
  },
  {
    file: 'empty_page_data_error_black.webp',
    size: [200, 200],
    drawing: `${ground(onBoth)}${sparks(onBoth)}
      <path d="M-9-48a10.4 10.4 0 0 1 18 0L55 36a10.4 10.4 0 0 1-9 15.600H-46A10.4 10.4 0 0 1-55 36Z"
        ${outline(onBoth)}/>
      <path d="M0-24V0" stroke="${onBoth.spark}" stroke-width="7" stroke-linecap="round"/>
      ${face(onBoth, { y: 24, mood: 'worried' })}`,
  },
  {
    file: 'empty_page_no_video.webp',
    size: [200, 200],
    drawing: `${ground(onBoth)}${sparks(onBoth)}
      <rect x="-56" y="-44" width="112" height="95" rx="14" ${outline(onBoth)}/>
      ${[-33, -16, 1, 18, 35]
        .flatMap((y) => [-49, 40].map((x) => [x, y]))
        .map(
          ([x, y]) => `<rect x="${x}" y="${y}" width="9" height="8" rx="2.5"
          fill="${onBoth.detail}"/>`,
        )
        .join('')}
      <rect x="-33" y="-34" width="66" height="75" rx="7" fill="${onBoth.detail}" fill-opacity="0.5"/>
      <path d="M-7-22v17L8-13.500Z" fill="${onBoth.spark}" stroke="${onBoth.spark}" stroke-width="4"
        stroke-linejoin="round"/>
      ${face(onBoth, { y: 16, mood: 'asleep' })}`,
  },
  {
    file: 'empty_page_no_image.webp',
    size: [200, 200],
    drawing: `${ground(onBoth)}${sparks(onBoth)}
      <clipPath id="frame"><rect x="-50" y="-38" width="100" height="83" rx="8"/></clipPath>
      <rect x="-58" y="-46" width="116" height="99" rx="14" ${outline(onBoth)}/>
      <g clip-path="url(#frame)">
        <rect x="-50" y="-38" width="100" height="83" fill="${onBoth.detail}" fill-opacity="0.45"/>
        <circle cx="26" cy="-15" r="10" fill="${onBoth.spark}"/>
        <path d="M-62 52-24 4q5-6 10 0L22 52Z" fill="${onBoth.detail}"/>
        <path d="M-10 52 20 19q5-5 10 0L62 52Z" fill="${onBoth.edge}" fill-opacity="0.6"/>
      </g>
      ${face(onBoth, { x: -19, y: 27, mood: 'asleep' })}`,
  },
  {
    file: 'page_empty_icon.png',
    size: [68, 68],
    drawing: `<g transform="translate(0 4) scale(0.41)">${sheet(onWhite)}</g>`,
  },
  {
    file: 'icon_no_more_black.png',
    size: [35, 35],
    drawing: `<circle r="14" fill="${colours.muted}" fill-opacity="0.18"/>
      ${glyph('check-check', { size: 18, colour: colours.muted })}`,
  },
  {
    file: 'account_fail.png',
    size: [160, 160],
    drawing: `<g transform="translate(0 8)">${ground(onWhite)}${sparks(onWhite)}
      <rect x="-58" y="-38" width="116" height="88" rx="13" ${outline(onWhite)}/>
      <path d="M-14-38v-9a6 6 0 0 1 6-6H8a6 6 0 0 1 6 6v9" fill="none" stroke="${onWhite.edge}"
        stroke-width="3"/>
      <circle cx="-24" cy="4" r="18" fill="${onWhite.detail}"/>
      ${face(onWhite, { x: -24, y: 4, mood: 'worried' })}
      <path d="M8-8h34M8 7h24M-42 34h84" stroke="${onWhite.detail}" stroke-width="6"
        stroke-linecap="round"/>
      <circle cx="50" cy="44" r="15" fill="${onWhite.spark}"/>
      ${glyph('x', { size: 20, colour: colours.white, at: [50, 44] })}</g>`,
  },
]

/**
 * Only the paper and what is on it are tilted; ground and sparks stay outside the group and remain
 * level. The folded corner starts and ends on the two points where the sheet's outline is cut,
 * 20,-55 and 43,-32, so both paths must change together.
 */
function sheet(tones: Tones) {
  return `${ground(tones)}${sparks(tones)}
    <g transform="rotate(-5)">
      <path d="M-42-46a9 9 0 0 1 9-9H20L43-32V42a9 9 0 0 1-9 9H-33a9 9 0 0 1-9-9Z" ${outline(tones)}/>
      <path d="M20-55v15a8 8 0 0 0 8 8H43Z" fill="${tones.detail}" stroke="${tones.edge}"
        stroke-width="3" stroke-linejoin="round"/>
      <path d="M-25-33H4M-25-20H-8" stroke="${tones.detail}" stroke-width="6" stroke-linecap="round"/>
      ${face(tones, { y: 12, mood: 'content' })}
    </g>`
}

/**
 * The prongs of the left half and the slots of the right one share the heights -13 and 9, so that
 * the two would fit together. Cables and prongs come before the bodies, whose outlines then cover
 * their round ends. It draws its own sparks over the gap and leaves out sparks(), as the cables
 * run through the same margins.
 */
function pulledPlug(tones: Tones) {
  const cable = `fill="none" stroke="${tones.edge}" stroke-width="5" stroke-linecap="round"`
  return `${ground(tones)}
    <path d="M-95 27C-80 33-76 1-58-2" ${cable}/>
    <path d="M95-24C82-30 76-1 61-2" ${cable}/>
    <path d="M-12-13h12M-12 9h12" stroke="${tones.edge}" stroke-width="6" stroke-linecap="round"/>
    <path d="M-58-17a15 15 0 0 1 15-15h22a7 7 0 0 1 7 7v46a7 7 0 0 1-7 7H-43a15 15 0 0 1-15-15Z"
      ${outline(tones)}/>
    <path d="M61-17a15 15 0 0 0-15-15H28a7 7 0 0 0-7 7v46a7 7 0 0 0 7 7H46a15 15 0 0 0 15-15Z"
      ${outline(tones)}/>
    <path d="M30-13h7M30 9h7" stroke="${tones.detail}" stroke-width="6" stroke-linecap="round"/>
    ${face(tones, { x: -36, y: -4, mood: 'worried' })}
    <path d="M8-34l4-13M17-31l11-9M-3-34l-5-11" stroke="${tones.spark}" stroke-width="4"
      stroke-linecap="round"/>`
}

/**
 * Gives attributes, not an element, so it has to stand inside a tag. The stroke is centred on the
 * path and adds 1.5 on each side of the shape.
 */
function outline({ body, edge }: Tones) {
  return `fill="${body}" stroke="${edge}" stroke-width="3" stroke-linejoin="round"`
}

/**
 * Without cx the ellipse is centred at 0. It reaches from 53 to 71, just where most bodies end,
 * and must be drawn first to lie behind them. The ground colour of onBoth has an alpha of its own,
 * about 12%, so the page shows through.
 */
function ground(tones: Tones) {
  return `<ellipse cy="62" rx="72" ry="9" fill="${tones.ground}"/>`
}

/**
 * These marks keep to the margins, from about -75 to 79, so a body should stay well within that
 * width.
 */
function sparks({ spark, edge }: Tones) {
  return `<path d="M66-58q2 9 11 11-9 2-11 11-2-9-11-11 9-2 11-11Z" fill="${spark}"/>
    <circle cx="-70" cy="-34" r="4" fill="none" stroke="${edge}" stroke-width="2.5"/>
    <circle cx="76" cy="8" r="3" fill="${edge}"/>
    <path d="M-72 20h8M-68 16v8" stroke="${spark}" stroke-width="2.5" stroke-linecap="round"/>`
}

function face(
  tones: Tones,
  {
    x = 0,
    y,
    mood,
  }: { readonly x?: number; readonly y: number; readonly mood: keyof typeof moods },
) {
  const { eyes, mouth } = moods[mood]
  // Curved sleeping eyes get the thin stroke of the mouth, and the dots of the other moods need 5
  // to be seen. A new mood with curved eyes has to be added to this condition, or its eyes come
  // out heavy.
  return `<g transform="translate(${x} ${y})" fill="none" stroke="${tones.face}" stroke-linecap="round">
    <path d="${eyes}" stroke-width="${mood === 'asleep' ? 3 : 5}"/>
    <path d="${mouth}" stroke-width="3"/></g>`
}
