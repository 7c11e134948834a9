/** How long the bars of the funnel are: each decade of the numbers gets the same share of a bar. */

const levels = [100, 1e3, 1e4, 1e5, 1e6, 1e7, 1e8, 1e9]

/** For a bar that fits all these numbers; it tells which part of the bar a number fills. */
export function funnelScale(numbers: readonly number[]): (number: number) => number {
  const largest = Math.max(0, ...numbers.map(Math.trunc))
  const segments = levels.findIndex((level) => largest < level) + 1 || levels.length
  return (number) => {
    const value = Math.max(0, Math.trunc(number))
    const segment = levels.findIndex((level) => value <= level)
    if (segment < 0) return 1
    const start = levels[segment - 1] ?? 0
    const end = levels[segment] ?? 1
    return (segment + (value - start) / (end - start)) / segments
  }
}
