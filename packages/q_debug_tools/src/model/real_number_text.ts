/** A real number with at least one digit behind the point, as in "3.0". */
export const realNumberText = (value: number): string =>
  Number.isInteger(value) ? value.toFixed(1) : String(value)
