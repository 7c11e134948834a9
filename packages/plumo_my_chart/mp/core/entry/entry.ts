/** One point of a chart. The chart hands `data` back as it got it. */
export interface Entry<Data = unknown> {
  readonly x: number
  readonly y: number
  readonly data?: Data
}
