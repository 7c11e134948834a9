/** What a sample template is made of, and the shapes that several of them use. */

import type { TemplateLayer } from '#host/engine/templates/template_layers.ts'

/** SVG shapes in a frame of 720 × 1280. */
export type Draw = (seconds: number) => string

export interface TemplateDesign {
  /** The name of its archive. */
  readonly name: string
  readonly seconds: number
  /** Of the sample music. */
  readonly tune: number
  readonly layers: readonly TemplateLayer[]
  /** Its own film. What `isOver` leaves free shows the user's pictures, which else lie on top. */
  readonly draw: Draw
  readonly isOver: boolean
  /** A film for the end, over the last picture. */
  readonly tail?: { readonly seconds: number; readonly draw: Draw }
  /** Further pictures by their names, each with its shapes and its size. */
  readonly pictures: Readonly<Record<string, Picture>>
  /** Further entries of its settings. */
  readonly settings?: object
  /** Further texts by their names. */
  readonly texts?: Readonly<Record<string, string>>
}

export interface Picture {
  readonly width: number
  readonly height: number
  readonly shapes: string
}

export function words(
  x: number,
  y: number,
  size: number,
  fill: string,
  text: string,
  rest = 'text-anchor="middle"',
) {
  return `<text x="${x}" y="${y}" font-family="Noto Sans CJK SC" font-weight="900"
    font-size="${size}" fill="${fill}" ${rest}>${text}</text>`
}

/** From 0 to 1 within half a second, a little past it and back. */
export function arrive(seconds: number, start = 0) {
  const part = Math.min(1, Math.max(0, (seconds - start) / 0.5)) - 1
  return 1 + 2.2 * part ** 3 + 1.2 * part ** 2
}

/** What a slot shows in the template itself. */
export function emptySlot(width: number, height: number, number: number): Picture {
  const middle = [width / 2, height / 2] as const
  return {
    width,
    height,
    shapes: `<rect width="${width}" height="${height}" fill="#C9D3DE"/>
      <circle cx="${middle[0]}" cy="${middle[1]}" r="90" fill="#FFFFFF"/>
      ${words(middle[0], middle[1] + 36, 100, '#8796A8', `${number}`)}`,
  }
}
