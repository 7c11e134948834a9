/**
 * The base of all parts of a chart that have texts. Lengths are CSS pixels, colours those of CSS.
 */

export interface TypeFace {
  readonly fontFamily?: string
  /** 100 to 900; 400 where nothing is said. */
  readonly fontWeight?: number
}

export interface TextStyle {
  readonly textSize: number
  readonly textColor: string
  /** Without one, texts look like those around the chart. */
  readonly typeface: TypeFace | null
}

export class ComponentBase implements TextStyle {
  enabled = true
  xOffset = 5
  yOffset = 5
  typeface: TypeFace | null = null
  textColor = '#000'
  private size = 10

  get textSize(): number {
    return this.size
  }

  set textSize(size: number) {
    this.size = Math.min(24, Math.max(6, size))
  }
}
