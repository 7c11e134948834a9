/**
 * A measurement of a module in this folder. The module exports `measure(): Promise<Measurement[]>`,
 * `count()` of the same type for figures that do not depend on the machine's load, or both. The
 * tests check all counts.
 */

export interface Measurement {
  /** What was measured, as a reader of the table understands it. */
  readonly name: string
  readonly value: number
  /** "×" for a ratio of two runs on the same machine, else the unit: "kB", "ms". */
  readonly unit: string
  /** The value is good up to here. */
  readonly aim: number
}
