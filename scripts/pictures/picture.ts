/** The rows of the picture tables, and helpers that draw them. */

import { readFileSync } from 'node:fs'

export interface Picture {
  /** Its path below assets/images, whose ending chooses the format. */
  readonly file: string
  /** Width and height in logical pixels; the file has three pixels for each. */
  readonly size: readonly [width: number, height: number]
  /** SVG elements in logical pixels, measured from the middle of the picture. */
  readonly drawing: string | Motion
}

/** A moving picture (GIF). */
export interface Motion {
  /** The drawing at a moment from 0 to 1. */
  readonly at: (moment: number) => string
  readonly frames: number
  readonly duration: number
  readonly endless?: boolean
  /** GIF knows no half-transparent pixels: its soft edges are mixed with this ground. */
  readonly ground: string
}

export const colours = {
  accent: '#007AFF',
  ink: '#222222',
  muted: '#9C9C9C',
  faint: '#C6C6C6',
  white: '#FFFFFF',
  /** Disabled controls on the dark pages of the editor. */
  disabled: '#5A5A5E',
} as const

interface GlyphStyle {
  readonly size: number
  readonly colour: string
  readonly fill?: string
  readonly at?: readonly [x: number, y: number]
}

/** A lucide icon around the middle, with a line that looks equally strong at every size. */
export function glyph(name: string, { size, colour, fill = 'none', at = [0, 0] }: GlyphStyle) {
  const file = new URL(`../../node_modules/lucide-static/icons/${name}.svg`, import.meta.url)
  const shapes = readFileSync(file, 'utf8').match(/<svg[^>]*>(.*)<\/svg>/s)?.[1]
  const scale = size / 24
  const line = (1.2 + size / 40) / scale
  const [x, y] = at
  return `<g transform="translate(${x} ${y}) scale(${scale}) translate(-12 -12)" fill="${fill}"
    stroke="${colour}" stroke-width="${line}" stroke-linecap="round" stroke-linejoin="round"
    >${shapes}</g>`
}

/** Pictures that are one glyph each: by file, the glyph and the size of the field around it. */
export function glyphs(
  style: Omit<GlyphStyle, 'size'>,
  rows: Readonly<Record<string, readonly [name: string, field: number, size?: number]>>,
): readonly Picture[] {
  return Object.entries(rows).map(([file, [name, field, size = field - 4]]) => ({
    file,
    size: [field, field],
    drawing: glyph(name, { ...style, size }),
  }))
}

interface TextStyle {
  readonly size: number
  readonly colour: string
  readonly weight?: number
  readonly at?: readonly [x: number, y: number]
  readonly spacing?: number
}

/** One line of text around the middle. */
export function text(
  words: string,
  { size, colour, weight = 500, at = [0, 0], spacing = 0 }: TextStyle,
) {
  const [x, y] = at
  return `<text x="${x + spacing / 2}" y="${y + size * 0.36}" text-anchor="middle" fill="${colour}"
    font-family="Noto Sans CJK SC" font-weight="${weight}" font-size="${size}"
    letter-spacing="${spacing}">${words}</text>`
}
