/**
 * Text layout on a canvas: line breaking by Chinese rules (kinsoku), alignment, outline and shadow.
 */

export interface TextFont {
  readonly size: number
  /** 100 to 900; 400 where nothing is said. */
  readonly weight?: number
  readonly family?: string
}

export interface TextLayout {
  readonly font: TextFont
  /** The width of the longest line, or `maxWidth` where a line was wrapped. */
  readonly width: number
  readonly height: number
  /** Where the letters themselves begin and end. The lines leave room above and below them. */
  readonly ink: { readonly top: number; readonly bottom: number }
  /** x and y are the start of the baseline. */
  readonly lines: readonly { readonly text: string; readonly x: number; readonly y: number }[]
}

export interface TextPaint {
  readonly color: string
  readonly outline?: { readonly color: string; readonly width: number }
  readonly shadow?: TextShadow | undefined
}

interface TextShadow {
  readonly color: string
  readonly dx: number
  readonly dy: number
  readonly blur: number
}

type Context = CanvasRenderingContext2D | OffscreenCanvasRenderingContext2D

let measuring: CanvasRenderingContext2D | null = null

function setFont(context: Context, { size, weight = 400, family }: TextFont): void {
  context.font = `${weight} ${size}px ${family ? `${JSON.stringify(family)}, ` : ''}sans-serif`
  // Subpixel positioning: else glyphs snap to whole pixels, differently at each scale.
  context.textRendering = 'geometricPrecision'
}

/** The font must have been loaded before, or another one is measured in its place. */
export function layoutText(
  text: string,
  font: TextFont,
  maxWidth = Number.POSITIVE_INFINITY,
  align: 'left' | 'center' | 'right' = 'left',
): TextLayout {
  measuring ??= document.createElement('canvas').getContext('2d')
  const context = measuring
  if (!context) throw new Error('the browser gives no canvas to measure text on')
  setFont(context, font)
  const measure = (part: string) => context.measureText(part).width
  const parts = breakLines(text, maxWidth, measure)
  const broken = parts.length > text.split(lineEnd).length
  const { fontBoundingBoxAscent: ascent, fontBoundingBoxDescent: descent } = context.measureText('')
  const lineHeight = ascent + descent
  const lines = parts.map((part, index) => ({
    text: part,
    y: lineHeight * index + ascent,
    letters: context.measureText(part),
  }))
  const width = broken ? maxWidth : Math.max(...lines.map(({ letters }) => letters.width))
  const free = { left: 0, center: 0.5, right: 1 }[align]
  return {
    font,
    width,
    height: lineHeight * lines.length,
    ink: {
      top: Math.min(...lines.map(({ y, letters }) => y - letters.actualBoundingBoxAscent)),
      bottom: Math.max(...lines.map(({ y, letters }) => y + letters.actualBoundingBoxDescent)),
    },
    lines: lines.map(({ letters, ...line }) => ({ ...line, x: (width - letters.width) * free })),
  }
}

/** Draws the outline, the shadow over it and the text over both; x and y are the upper left corner. */
export function drawText(
  context: Context,
  { font, lines }: TextLayout,
  x: number,
  y: number,
  { color, outline, shadow }: TextPaint,
): void {
  context.save()
  setFont(context, font)
  context.lineJoin = 'round'
  context.lineCap = 'round'
  if (outline && outline.width > 0) {
    context.strokeStyle = outline.color
    context.lineWidth = outline.width
    for (const line of lines) context.strokeText(line.text, x + line.x, y + line.y)
  }
  if (shadow) {
    context.save()
    // A canvas multiplies the shadow's alpha with that of the text and ignores the transform. So
    // the text is drawn far outside, and only its shadow falls into the canvas, placed and blurred
    // by the transform.
    const away = 100_000
    const { a, b, c, d } = context.getTransform()
    context.shadowColor = shadow.color
    context.shadowBlur = shadow.blur * Math.hypot(a, b)
    context.shadowOffsetX = a * (shadow.dx + away) + c * shadow.dy
    context.shadowOffsetY = b * (shadow.dx + away) + d * shadow.dy
    for (const line of lines) context.fillText(line.text, x + line.x - away, y + line.y)
    context.restore()
  }
  context.fillStyle = color
  for (const line of lines) context.fillText(line.text, x + line.x, y + line.y)
  context.restore()
}

const lineEnd = /\r\n|\r|\n/
const space = /^[ \t\u3000]/
/** Wide characters (CJK, emoji), around which a line may be broken without a space. */
const wide =
  /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Bopomofo}\p{Emoji_Presentation}\u3000-\u303F\uFF00-\uFFEF]|\uFE0F/u
const neverFirst = /^[\p{Pe}\p{Pf}、。，．：；！？％…·～,.:;!?%‰℃°/"'-]/u
const neverLast = /^[\p{Ps}\p{Pi}$¥￥#@"']/u
const segmenter = new Intl.Segmenter('zh', { granularity: 'grapheme' })

const characters = (text: string) => Array.from(segmenter.segment(text), ({ segment }) => segment)

function mayBreak(before: string, after: string): boolean {
  if (space.test(after)) return false
  if (space.test(before)) return true
  if (before === '—' && after === '—') return false
  return (
    (wide.test(before) || wide.test(after)) && !neverFirst.test(after) && !neverLast.test(before)
  )
}

/** The unbreakable parts of a text: Latin words, emoji, characters with their punctuation. */
function unbreakable(text: string): string[] {
  const parts: string[] = []
  let before = ''
  for (const character of characters(text)) {
    const last = parts.pop()
    if (last === undefined) parts.push(character)
    else if (mayBreak(before, character)) parts.push(last, character)
    else parts.push(last + character)
    before = character
  }
  return parts
}

export function breakLines(
  text: string,
  maxWidth: number,
  measure: (text: string) => number,
): string[] {
  const fits = (line: string) => measure(line.trimEnd()) <= maxWidth
  return text.split(lineEnd).flatMap((paragraph) => {
    const lines: string[] = []
    let line = ''
    const add = (part: string) => {
      if (line && !fits(line + part)) {
        lines.push(line.trimEnd())
        line = ''
      }
      line += part
    }
    for (const part of unbreakable(paragraph)) {
      if (fits(part)) add(part)
      else {
        // Wider than a whole line: it begins on one of its own and is broken at any character.
        if (line) lines.push(line.trimEnd())
        line = ''
        characters(part).forEach(add)
      }
    }
    return [...lines, line.trimEnd()]
  })
}
