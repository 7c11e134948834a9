/**
 * The canvas of a chart, measured in CSS pixels. Straight lines and texts are aligned to device
 * pixels, so that they are sharp.
 */

import type { TextStyle } from '#packages/plumo_my_chart/mp/core/axis/component_base.ts'
import { FSize } from '#packages/plumo_my_chart/mp/core/poolable/size.ts'

/** Tells how much room texts take. */
export interface TextRuler {
  calcTextWidth(text: string, style: TextStyle): number
  /** The height of a line in this style; it does not depend on the text. */
  calcTextHeight(style: TextStyle): number
}

/** Callers recycle the size. */
export const calcTextSize = (ruler: TextRuler, text: string, style: TextStyle): FSize =>
  FSize.getInstance(ruler.calcTextWidth(text, style), ruler.calcTextHeight(style))

/** The text, or as much of its beginning as fits with an ellipsis. */
export function shortenText(
  text: string,
  width: number,
  style: TextStyle,
  ruler: TextRuler,
): string {
  const letters = [...text]
  let shown = text
  while (letters.length > 0 && ruler.calcTextWidth(shown, style) > width) {
    letters.pop()
    shown = `${letters.join('')}…`
  }
  return shown
}

interface Font {
  readonly ascent: number
  readonly height: number
}

export class ChartCanvas implements TextRuler {
  private readonly fonts = new Map<string, Font>()
  private fontInUse = ''

  /** `density`: pixels of the screen in a CSS pixel. `fontFamily`: for texts without a typeface. */
  constructor(
    readonly context: CanvasRenderingContext2D,
    readonly width: number,
    readonly height: number,
    private readonly density: number,
    private readonly fontFamily: string,
  ) {}

  /** After a font has been loaded. */
  forgetFonts(): void {
    this.fonts.clear()
    this.fontInUse = ''
  }

  clear(): void {
    const { context, density, width, height } = this
    context.setTransform(density, 0, 0, density, 0, 0)
    context.clearRect(0, 0, width + 1, height + 1)
    context.lineJoin = 'round'
    context.lineCap = 'round'
  }

  calcTextWidth(text: string, style: TextStyle): number {
    this.setFont(style)
    return this.context.measureText(text).width
  }

  calcTextHeight(style: TextStyle): number {
    return this.setFont(style).height
  }

  /** `top` is the upper edge of the line, `x` its left edge, middle or right edge. */
  drawText(
    text: string,
    x: number,
    top: number,
    style: TextStyle,
    align: CanvasTextAlign = 'left',
  ): void {
    const { context } = this
    const { ascent } = this.setFont(style)
    context.textAlign = align
    context.fillStyle = style.textColor
    context.fillText(text, x, this.snap(top + ascent))
  }

  /** `top` is the upper edge of the line. */
  drawHorizontalLine(left: number, right: number, top: number, width: number, color: string): void {
    this.context.fillStyle = color
    this.context.fillRect(left, this.snap(top), right - left, this.thicknessOf(width))
  }

  drawVerticalLine(x: number, top: number, bottom: number, width: number, color: string): void {
    const thickness = this.thicknessOf(width)
    this.context.fillStyle = color
    this.context.fillRect(this.snap(x - thickness / 2), top, thickness, bottom - top)
  }

  drawCircle(x: number, y: number, radius: number, color: string): void {
    const { context } = this
    context.fillStyle = color
    context.beginPath()
    context.arc(x, y, radius, 0, 2 * Math.PI)
    context.fill()
  }

  private thicknessOf(width: number): number {
    return Math.max(1, Math.round(width * this.density)) / this.density
  }

  private snap(position: number): number {
    return Math.round(position * this.density) / this.density
  }

  private setFont({ textSize, typeface }: TextStyle): Font {
    const own = typeface?.fontFamily
    const family = own ? `"${own}", ${this.fontFamily}` : this.fontFamily
    const font = `${typeface?.fontWeight ?? 400} ${textSize}px ${family}`
    if (font !== this.fontInUse) {
      this.context.font = font
      this.fontInUse = font
    }
    let known = this.fonts.get(font)
    if (!known) {
      const { fontBoundingBoxAscent: ascent, fontBoundingBoxDescent: descent } =
        this.context.measureText('')
      known = { ascent, height: ascent + descent }
      this.fonts.set(font, known)
    }
    return known
  }
}
