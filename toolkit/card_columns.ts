/** Where the cards of a long list lie: each in the column that is the shortest so far. */

export interface CardPlace {
  readonly index: number
  readonly column: number
  readonly top: number
  readonly bottom: number
}

export class CardColumns {
  private readonly heights = new WeakMap<object, number>()
  /** Of all cards that were ever measured: what the others are taken for. */
  private sum = 0
  private count = 0
  /** A card that has been measured stays in its column, whatever becomes of those before it. */
  private columns: number[] = []
  private first: object | undefined

  heightOf(item: object): number | undefined {
    return this.heights.get(item)
  }

  setHeight(item: object, height: number): void {
    this.heights.set(item, height)
    this.sum += height
    this.count++
  }

  place(items: readonly object[], columnCount: number, gap: number): CardPlace[] {
    const isOther = items[0] !== this.first || items.length < this.columns.length
    if (isOther) this.columns = []
    this.first = items[0]
    const usual = this.count > 0 ? this.sum / this.count : 100
    const ends = Array<number>(columnCount).fill(0)
    return items.map((item, index) => {
      const height = this.heights.get(item)
      const column = this.columns[index] ?? ends.indexOf(Math.min(...ends))
      if (height !== undefined) this.columns[index] = column
      const top = ends[column] ?? 0
      const bottom = top + (height ?? usual)
      ends[column] = bottom + gap
      return { index, column, top, bottom }
    })
  }
}
