/**
 * The ten styles of a cover's title. A picture that holds the text is stretched around it: its
 * corners keep their form, so whatever must not stretch lies outside the middle row and column.
 */

import { colours, glyph, glyphs, type Picture, text } from './picture.ts'

const { white } = colours

/**
 * One picture file. Its coordinates run from 0 to its size, unlike those of a Picture, whose
 * origin is the centre; coverStickers and example shift it accordingly.
 */
interface Layer {
  readonly size: readonly [width: number, height: number]
  /** Measured from the top left corner. */
  readonly drawing: string
}

/**
 * Each layer becomes a file, and the same layers stacked make the style's icon. The order of the
 * keys therefore matters. Object.values keeps them as written because endings such as "-1.png" are
 * not plain integers, which would be sorted to the front.
 */
interface Style {
  /** From top to bottom; the last one holds the text. */
  readonly layers: Readonly<Record<string, Layer>>
  /**
   * Colours the sample word in the icon; the layer files do not depend on it.
   */
  readonly textColour: string
}

const black = '#000000'

/**
 * The edge is jagged except for four straight runs: x from 25 to 33 is level at the top and
 * bottom, and y from 24 to 30 is upright on both sides. Stretching has to happen there, or the
 * teeth would be drawn out. paper_white fills the outline twice, first as a shifted shadow and
 * then as the sheet, so both always match.
 */
const tornPaper =
  'M6 2 12 3.5 17 1.5 24 3H34L40 1.5 47 3.5 53 2 54.5 9 52.5 15 54.5 24V30L52.5 37 54.5 47 48 49.5 43 46.5 38 50.5 33 47.5H25L20 50.5 14 47 9 50 4 47 5.5 38 3.5 30V24L5.5 14 3.5 8Z'

/**
 * The keys end up in the file names, so renaming a style or an ending renames its pictures. The
 * word "标题" does not belong in a layer: example adds it to the icon. Fixed words such as "今日打卡"
 * are part of an upper layer, which is not the one that holds the title.
 */
const styles: Readonly<Record<string, Style>> = {
  brush_black: {
    textColour: white,
    layers: {
      '.png': {
        size: [175, 31],
        drawing: `<path d="M7 3.5 169 1.5l4 3-3 2.5 5 3.5-4.5 4.5 3.5 5-6 2.5 3 4.5-9 2.5L9 29.5
          4 26l4-3-6.5-4.5L7 14 1 9.5l7-2Z" fill="#101012"/>`,
      },
    },
  },
  bubble_blue: {
    textColour: black,
    layers: {
      '.png': {
        size: [58, 65],
        drawing: `<path d="M22 9h24a10 10 0 0 1 10 10v19a10 10 0 0 1-10 10H32L18 61l3-13a10 10 0 0 1-9-10V19
            A10 10 0 0 1 22 9Z" fill="#7CC8FF" stroke="#1E7FD6" stroke-width="1.5"
            stroke-linejoin="round"/>
          <path d="M8 14 3 9M13 8 10.5 2M6 21H1" stroke="#1E7FD6" stroke-width="1.8"
            stroke-linecap="round"/>`,
      },
    },
  },
  solid_gradient: {
    textColour: black,
    layers: {
      '.png': {
        size: [45, 45],
        drawing: `<linearGradient id="warm" x2="0" y2="1"><stop stop-color="#FFE36E"/>
            <stop offset="1" stop-color="#FFB23E"/></linearGradient>
          <rect x="8" y="8" width="33" height="33" fill="#2A2A2E"/>
          <rect width="33" height="33" fill="url(#warm)"/>`,
      },
    },
  },
  signin_orange: {
    textColour: white,
    layers: {
      '-1.png': {
        size: [116, 42],
        drawing: `<path d="M10 8h84l12 13-12 13H10a6 6 0 0 1-6-6V14a6 6 0 0 1 6-6Z" fill="#2A2A2E"/>
          ${at(17, 21, glyph('map-pin', { size: 17, colour: '#FF9A3D', fill: '#FF9A3D55' }))}
          ${at(58, 21, text('今日打卡', { size: 15, colour: white, weight: 700, spacing: 1 }))}`,
      },
      '-2.png': {
        size: [33, 41],
        drawing: `<rect width="33" height="41" rx="7" fill="#FF7A1A"/>
          <rect x="2.5" y="2.5" width="28" height="36" rx="5" fill="none" stroke="${white}"
            stroke-opacity="0.55"/>`,
      },
    },
  },
  irregular_yellow: {
    textColour: black,
    layers: {
      '-1.png': {
        size: [134, 36],
        drawing: `<path d="M20 31 12 17M33 27 30 9M47 27l4-13" stroke="#FFD21F" stroke-width="4"
            stroke-linecap="round"/>
          ${at(93, 19, text('划重点', { size: 17, colour: white, weight: 900, spacing: 1 }))}
          <path d="M66 32c18-3 36-3 55-1" fill="none" stroke="#FF5A4E" stroke-width="2.5"
            stroke-linecap="round"/>`,
      },
      '-2.png': {
        size: [81, 33],
        drawing: `<path d="M14 0H75l-6 9 10 5-12 19H6l7-9L2 17Z" fill="#FFD21F"/>`,
      },
    },
  },
  nickname_white: {
    textColour: black,
    layers: {
      '-1.png': {
        size: [116, 52],
        drawing: `<circle cx="26" cy="25" r="20" fill="${white}"/><circle cx="26" cy="25" r="17.5" fill="#FFC7D1"/>
          <circle cx="20" cy="23" r="1.9"/><circle cx="32" cy="23" r="1.9"/>
          <path d="M20 30c3.5 4 8.5 4 12 0" fill="none" stroke="${black}" stroke-width="1.8"
            stroke-linecap="round"/>
          ${at(78, 20, text('小店说', { size: 16, colour: white, weight: 700, spacing: 1 }))}`,
      },
      '-2.png': {
        size: [57, 45],
        drawing: `<rect x="13" y="5" width="36" height="35" rx="9" fill="#000000" fill-opacity="0.22"/>
          <rect x="10" y="0" width="37" height="36" rx="9" fill="${white}"/>
          <path d="M18 0 23-0 20.5 0Z" fill="${white}"/>`,
      },
    },
  },
  note_white: {
    textColour: black,
    layers: {
      '.png': {
        size: [62, 62],
        drawing: `<path d="M5 8H57V46L46 58H5Z" fill="#000000" fill-opacity="0.18" transform="translate(1.5 2)"/>
          <path d="M5 8H57V46L46 58H5Z" fill="#FFFDF5"/>
          <path d="M57 46H46V58Z" fill="#DDD8C4"/>
          <path d="M12 15H20M12 19H17" stroke="#E9A7A0" stroke-width="1.5" stroke-linecap="round"/>
          <path d="M3 12 16 2l4 5L7 17Z" fill="#FFD97A" fill-opacity="0.9"/>`,
      },
    },
  },
  signin_white: {
    textColour: white,
    layers: {
      '-1.png': {
        size: [168, 56],
        drawing: `${at(84, 17, glyph('map-pin', { size: 25, colour: white }))}
          ${at(84, 42, text('打卡地', { size: 15, colour: white, weight: 700, spacing: 5 }))}
          <path d="M8 42H46M122 42h38" stroke="${white}" stroke-width="1.5"/>`,
      },
      '-2.png': {
        size: [168, 33],
        drawing: `<rect x="0.75" y="0.75" width="166.5" height="31.5" rx="3" fill="#000000"
          fill-opacity="0.35" stroke="${white}" stroke-width="1.5"/>`,
      },
    },
  },
  paper_white: {
    textColour: black,
    layers: {
      '.png': {
        size: [58, 57],
        drawing: `<path d="${tornPaper}" fill="#000000" fill-opacity="0.2" transform="translate(1.2 2.5)"/>
          <path d="${tornPaper}" fill="${white}"/>`,
      },
    },
  },
}

/**
 * Yields the layer files, then one icon for each style, then pictures that have no entry in
 * styles, such as the icon of empty_white. A layer moves by half its size to get from its top left
 * origin to the centred one: brush_black, 175 by 31, moves by -87.5 and -15.5. The ending of
 * note_white's icon also decides that draw.ts encodes it as WebP.
 */
export const coverStickers: readonly Picture[] = [
  ...Object.entries(styles).flatMap(([name, { layers }]) =>
    Object.entries(layers).map(([ending, { size, drawing }]) => ({
      file: fileOf(name, ending),
      size,
      drawing: at(-size[0] / 2, -size[1] / 2, drawing),
    })),
  ),
  ...Object.entries(styles).map(([name, style]) => ({
    file: fileOf(name, name === 'note_white' ? '-icon.webp' : '-icon.png'),
    size: [64, 64] as const,
    drawing: example(style),
  })),
  {
    file: fileOf('empty_white', '-icon.png'),
    size: [64, 64],
    drawing: `<rect x="-24" y="-12" width="48" height="24" fill="${white}"/>
      ${text('标题', { size: 15, colour: '#2A2A2E', weight: 900 })}`,
  },
  ...glyphs(
    { colour: white },
    {
      'video_editor_cover_sticker_down_icon.png': ['check', 20],
      'video_editor_cover_sticker_edit_icon.png': ['pencil', 24, 18],
    },
  ),
  handle('close', 'x'),
  handle('edit', 'pencil'),
  handle('scale', 'move-diagonal-2'),
]

/** Stands on a corner of the title's frame, over any video. */
function handle(name: string, icon: string): Picture {
  // With half of its stroke the disc reaches 9.3 units from the centre, inside the 10 that the box
  // allows, so the outline is not cut. The folder in the name is created by draw.ts.
  return {
    file: `3.0x/video_editor_cover_${name}_icon.png`,
    size: [20, 20],
    drawing: `<circle r="9" fill="${white}" stroke="#000000" stroke-opacity="0.25" stroke-width="0.6"/>
      ${glyph(icon, { size: 11, colour: '#2A2A2E' })}`,
  }
}

/**
 * The ending brings its own hyphen and file type: "signin_orange" with "-1.png" gives
 * video_editor_cover_sticker_signin_orange-1.png.
 */
function fileOf(name: string, ending: string) {
  return `video_editor_cover_sticker_${name}${ending}`
}

/**
 * Shifts add up when calls are nested: the map pin of signin_orange stands at 17 21 in a layer
 * that is itself moved by -58 -21, and so lands at -41 0.
 */
function at(x: number, y: number, drawing: string) {
  return `<g transform="translate(${x} ${y})">${drawing}</g>`
}

/** A small title in the style; its text box is drawn as it is, not stretched. */
function example({ layers, textColour }: Style) {
  const stack = Object.values(layers)
  const width = Math.max(...stack.map(({ size }) => size[0]))
  // Layers stand below one another, so their heights add up while the widest one gives the width.
  const height = stack.reduce((sum, { size }) => sum + size[1], 0)
  // Fits the stack into 58 by 50 of the icon's 64 units, and enlarges small ones. signin_orange is
  // 116 wide and 42 + 41 = 83 high: the smaller of 0.5 and about 0.6 is 0.5.
  const scale = Math.min(58 / width, 50 / height)
  let top = -height / 2
  const drawn = stack.map(({ size, drawing }) => {
    const placed = at(-size[0] / 2, top, drawing)
    // Has to follow the placing, which needs this layer's own upper edge. For signin_orange `top`
    // goes from -41.5 to 0.5.
    top += size[1]
    return placed
  })
  const [, boxHeight] = stack.at(-1)?.size ?? [0, 0]
  // The word lies outside the scaled group so that it has the same size in each icon; its position
  // must be scaled by hand instead. signin_orange: (41.5 - 20.5) * 0.5 = 10.5. With a single layer
  // the result is 0, the centre.
  const middle = (height / 2 - boxHeight / 2) * scale
  return `<g transform="scale(${scale})">${drawn.join('')}</g>
    ${text('标题', { size: 10, colour: textColour, weight: 900, at: [0, middle] })}`
}
