/** The lengths of the funnel's bars, on a logarithmic scale: each decade has the same share. */

const levels = [100, 1e3, 1e4, 1e5, 1e6, 1e7, 1e8, 1e9]

/** Makes a scale for these numbers. It returns the fraction of a full bar for a number. */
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
