/** A marked point of a chart. */
export interface Highlight {
  readonly dataSetIndex: number
  readonly x: number
  readonly y: number
}

/** Whether both mark the same place of the same data set. */
export const equalTo = (one: Highlight | null, other: Highlight | null) =>
  one?.dataSetIndex === other?.dataSetIndex && one?.x === other?.x
