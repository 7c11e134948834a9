/** The arithmetic of axis labels. */

/** Rounded to one significant digit, halves away from zero. */
export function roundToNextSignificant(value: number): number {
  if (!Number.isFinite(value) || value === 0) return 0
  const magnitude = 10 ** (1 - Math.ceil(Math.log10(Math.abs(value))))
  return (Math.sign(value) * Math.round(Math.abs(value) * magnitude)) / magnitude
}

/** How many decimals are worth showing for values that lie so far apart. */
export function getDecimals(range: number): number {
  const step = roundToNextSignificant(range)
  return step === 0 ? 0 : Math.ceil(-Math.log10(step)) + 2
}
