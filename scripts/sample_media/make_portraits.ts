/** Draws the portraits of the sample users. */

import { mkdir } from 'node:fs/promises'
import { fileURLToPath } from 'node:url'
import sharp from 'sharp'
import { box, disc, each, line, oval, shape } from './shapes.ts'

/**
 * A portrait is put together from a few colours, a haircut and perhaps an extra. The loop hands
 * each entry of people to draw, which looks up the cut in cuts and the extra in extras, stacks
 * their shapes with the body and face, and returns an SVG that sharp saves as a PNG. Shapes that
 * take the person's hair colour carry the word HAIR in its place until draw swaps it at the end.
 */
interface Person {
  /**
   * Fills the whole square behind the figure.
   */
  readonly ground: string
  readonly skin: string
  /**
   * Also colours the beard, which is drawn with the same HAIR mark.
   */
  readonly hair: string
  readonly clothes: string
  /**
   * Taken from the keys of cuts, so a new haircut can be used as soon as it is added there, and a
   * misspelt one fails the type check.
   */
  readonly cut: keyof typeof cuts
  readonly extra?: keyof typeof extras
}

/** Hair behind the head and before it. */
const cuts = {
  short: [
    shape('M-47-14Q-54-70 0-72 54-70 47-14Z', 'HAIR'),
    shape('M-45-18Q-50-68 4-70 50-66 45-18 34-28 30-42-6-30-38-42-40-30-45-18Z', 'HAIR'),
  ],
  swept: [
    shape('M-46-10Q-52-72 6-74 56-66 46-10Z', 'HAIR'),
    shape(
      'M-46-14Q-56-60-20-76 30-90 50-52 50-30 44-16 40-42 14-46-24-44-36-36-42-28-46-14Z',
      'HAIR',
    ),
  ],
  long: [
    shape('M-50 40Q-66-74 0-76 66-74 50 40 60 66 30 60H-30Q-60 66-50 40Z', 'HAIR'),
    shape('M-46-8Q-50-66 0-68 50-66 46-8 40-40 6-54-30-44-46-8Z', 'HAIR'),
  ],
  bob: [
    shape('M-54 26Q-66-74 0-76 66-74 54 26 40 34 30 26H-30Q-40 34-54 26Z', 'HAIR'),
    shape('M-46-16Q-48-66 0-68 48-66 46-16Q0-30-46-16Z', 'HAIR'),
  ],
  bun: [
    `${disc(0, -80, 21, 'HAIR')}${shape('M-48-6Q-56-72 0-74 56-72 48-6Z', 'HAIR')}`,
    shape('M-46-10Q-48-66 0-68 48-66 46-10 30-46 0-50-30-46-46-10Z', 'HAIR'),
  ],
  curly: [
    each(
      [
        [-42, -24],
        [-40, -50],
        [-20, -68],
        [6, -72],
        [30, -62],
        [44, -40],
        [44, -18],
      ],
      ([x, y]) => disc(x ?? 0, y ?? 0, 19, 'HAIR'),
    ),
    each(
      [
        [-32, -44],
        [-10, -52],
        [14, -52],
        [34, -42],
      ],
      ([x, y]) => disc(x ?? 0, y ?? 0, 15, 'HAIR'),
    ),
  ],
  cap: [
    shape('M-46 4Q-54-60 0-62 54-60 46 4Z', 'HAIR'),
    `${shape('M-48-26Q-50-80 0-80 50-80 48-26Z', '#2F6BFF')}${shape('M-4-32H70Q76-20 62-20H-4Z', '#1F4FD1')}`,
  ],
  grey: [
    shape('M-50-2Q-56-62 0-64 56-62 50-2Z', 'HAIR'),
    shape('M-47-12Q-44-58 0-60 44-58 47-12 36-44 0-46-36-44-47-12Z', 'HAIR'),
  ],
} as const

/**
 * These use the same coordinates as the face, whose middle line is x = 0: the earrings at -45 and
 * 45 hang just below the ears, which are centred at -44 and 44. The beard alone takes the hair
 * colour; the others bring fixed colours.
 */
const extras = {
  glasses: line(
    'M-30-8a13 13 0 1 0 26 0a13 13 0 1 0-26 0M4-8a13 13 0 1 0 26 0a13 13 0 1 0-26 0M-4-9Q0-12 4-9',
    '#3A3F4D',
    3.5,
  ),
  beard: shape('M-42 0Q-44 50 0 52 44 50 42 0 34 20 16 20 0 12-16 20-34 20-42 0Z', 'HAIR'),
  earrings: `${disc(-45, 18, 5, '#FFC93C')}${disc(45, 18, 5, '#FFC93C')}`,
  headset: `${line('M-50-4Q-54-74 0-76 54-74 50-4', '#2A3142', 7)}${box(-58, -14, 16, 32, 8, '#2A3142')}
    ${box(42, -14, 16, 32, 8, '#2A3142')}${line('M50 18Q46 34 20 34', '#2A3142', 4)}`,
} as const

/**
 * The order gives the file numbers, starting at 1. The template previews ask for portraits 2, 3, 5
 * and 8 by number, so a person put in between would change the faces there.
 */
const people: readonly Person[] = [
  {
    ground: '#8CCBFF',
    skin: '#FFD2B0',
    hair: '#2B2430',
    clothes: '#3B6FB6',
    cut: 'short',
    extra: 'glasses',
  },
  { ground: '#FFC2CF', skin: '#FFDCC2', hair: '#5A2E22', clothes: '#E8476A', cut: 'long' },
  { ground: '#FFE08A', skin: '#F2BC92', hair: '#2A2026', clothes: '#2E7D6B', cut: 'swept' },
  {
    ground: '#B9E8C9',
    skin: '#FFD2B0',
    hair: '#3A241E',
    clothes: '#FF9F43',
    cut: 'bob',
    extra: 'earrings',
  },
  {
    ground: '#C9BDFF',
    skin: '#FFD9BD',
    hair: '#2B2430',
    clothes: '#4B3A9E',
    cut: 'bun',
    extra: 'headset',
  },
  {
    ground: '#FFB58A',
    skin: '#E9AF86',
    hair: '#2A1E1A',
    clothes: '#27324A',
    cut: 'curly',
    extra: 'beard',
  },
  { ground: '#A5E3E0', skin: '#FFD2B0', hair: '#4A2F22', clothes: '#FFD23E', cut: 'cap' },
  {
    ground: '#D5DCE8',
    skin: '#F6C9A6',
    hair: '#A7ADB8',
    clothes: '#5B6B85',
    cut: 'grey',
    extra: 'glasses',
  },
]

const folder = new URL('../../assets/sample/portraits/', import.meta.url)
await mkdir(folder, { recursive: true })

for (const [index, person] of people.entries()) {
  const file = fileURLToPath(new URL(`portrait_${index + 1}.png`, folder))
  await sharp(Buffer.from(draw(person)))
    .png({ compressionLevel: 9 })
    .toFile(file)
}

/**
 * Later shapes cover earlier ones, so the order matters: ground, back hair, clothes, neck, ears,
 * head, features, front hair.
 */
function draw({ ground, skin, hair, clothes, cut, extra }: Person) {
  const [behind, before] = cuts[cut]
  // Without an extra this is empty and adds nothing to the drawing.
  const over = extra ? extras[extra] : ''
  // The extra goes in at one of two places. A beard comes right after the skin, so that the mouth,
  // drawn later, stays visible on it; glasses, earrings and a headset come last, over the front
  // hair. The clothes reach down to y = 110, past the lower edge at 104, so no gap shows beneath
  // them. The swap of HAIR runs over the finished text and so reaches both hair pieces and the
  // beard.
  return `<svg xmlns="http://www.w3.org/2000/svg" width="200" height="200" viewBox="-100 -96 200 200">
    ${box(-100, -96, 200, 200, 0, ground)}${disc(70, -70, 60, '#FFFFFF', 'fill-opacity="0.18"')}
    ${behind}
    ${shape('M-84 110Q-84 62-30 54H30Q84 62 84 110Z', clothes)}
    ${shape('M-18 28H18V54Q0 76-18 54Z', skin)}${shape('M-18 34Q0 54 18 34V46Q0 60-18 46Z', '#00000014')}
    ${disc(-44, -4, 9, skin)}${disc(44, -4, 9, skin)}
    ${shape('M-43-20Q-43-58 0-58T43-20V-2Q40 42 0 44-40 42-43-2Z', skin)}
    ${extra === 'beard' ? over : ''}
    ${disc(-17, -6, 4.5, '#2B2430')}${disc(17, -6, 4.5, '#2B2430')}
    ${line('M-24-20Q-17-24-10-20M10-20Q17-24 24-20', '#00000066', 3)}
    ${oval(-26, 10, 7, 4, '#FF7A6B', 'fill-opacity="0.35"')}${oval(26, 10, 7, 4, '#FF7A6B', 'fill-opacity="0.35"')}
    ${line('M-11 18Q0 28 11 18', '#B5483A', 3.5)}
    ${before}${extra === 'beard' ? '' : over}
  </svg>`.replaceAll('HAIR', hair)
}
