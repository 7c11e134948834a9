/** The shortest text of a number that has at least one digit behind the point: 2 is "2.0". */
export const decimalText = (value: number): string =>
  Number.isInteger(value) ? value.toFixed(1) : String(value)
