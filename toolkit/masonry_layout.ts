/** A masonry (waterfall) layout: each card lies in the column that is the shortest so far. */

export interface CardPlace {
  readonly index: number
  readonly column: number
  readonly top: number
  readonly bottom: number
}

interface Layout {
  readonly items: readonly object[]
  readonly columnCount: number
  readonly gap: number
}

export class MasonryLayout {
  private readonly heights = new WeakMap<object, number>()
  /** The sum of all measured heights. Their average is the estimate for the other cards. */
  private sum = 0
  private count = 0
  /** The column of each measured card, which keeps it whatever happens to the cards before it. */
  private columns: number[] = []
  private first: object | undefined
  /** The cached layout, valid until a card's height differs from its estimate. */
  private latest: (Layout & { usual: number; places: CardPlace[] }) | undefined

  heightOf(item: object): number | undefined {
    return this.heights.get(item)
  }

  /** Returns whether the height differs from the estimate, so that the layout is stale. */
  setHeight(item: object, height: number): boolean {
    const assumed = this.heights.get(item) ?? this.latest?.usual
    this.heights.set(item, height)
    this.sum += height
    this.count++
    if (assumed !== undefined && Math.abs(height - assumed) < 0.1) return false
    this.latest = undefined
    return true
  }

  place(items: readonly object[], columnCount: number, gap: number): CardPlace[] {
    const { latest } = this
    const isSame =
      latest?.items === items && latest.columnCount === columnCount && latest.gap === gap
    if (isSame) return latest.places
    const isOther = items[0] !== this.first || items.length < this.columns.length
    if (isOther) this.columns = []
    this.first = items[0]
    const usual = this.count > 0 ? this.sum / this.count : 100
    const ends = Array<number>(columnCount).fill(0)
    const places = items.map((item, index) => {
      const height = this.heights.get(item)
      const column = this.columns[index] ?? shortestOf(ends)
      if (height !== undefined) this.columns[index] = column
      const top = ends[column] ?? 0
      const bottom = top + (height ?? usual)
      ends[column] = bottom + gap
      return { index, column, top, bottom }
    })
    this.latest = { items, columnCount, gap, usual, places }
    return places
  }
}

/** The first of the shortest columns. A part of a pixel, such as a rounding error, is no difference. */
function shortestOf(ends: readonly number[]): number {
  const limit = Math.min(...ends) + 1
  return ends.findIndex((end) => end < limit)
}
