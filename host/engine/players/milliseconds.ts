/** Whole milliseconds; browsers count in microseconds and give them as inexact seconds. */
export function milliseconds(seconds: number): number {
  return Math.floor(Math.round(seconds * 1e6) / 1000)
}
