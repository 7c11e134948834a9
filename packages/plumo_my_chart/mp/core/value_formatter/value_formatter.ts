/** How a chart writes its values. */

export type ValueFormatter = (value: number) => string

const formats = new Map<number, Intl.NumberFormat>()

function decimalFormat(digits: number): ValueFormatter {
  let format = formats.get(digits)
  if (!format) {
    // English on every phone: the figures beside the charts are written so, too.
    format = new Intl.NumberFormat('en-US', {
      minimumFractionDigits: digits,
      maximumFractionDigits: digits,
    })
    formats.set(digits, format)
  }
  return format.format
}

/** For the labels of an axis that has no formatter of its own. */
export const defaultAxisValueFormatter = decimalFormat

/** For the values beside their points, which always have a decimal. */
export const defaultValueFormatter = (digits: number) => decimalFormat(Math.max(1, digits))
