/** Numbers as they are typed into a field. */

interface Limits {
  readonly minValue?: number | undefined
  readonly maxValue?: number | undefined
}

/** What a field holds after an edit; the text from before the edit where that is refused. */
export function acceptDecimal(before: string, edited: string, limits: Limits): string {
  const digits = edited.replace(/[^\d.]/g, '')
  const text = digits === '.' ? '0.' : digits
  if (!/^\d*(\.\d{0,3})?$/.test(text)) return before
  const value = parseDecimal(text)
  const { minValue = -Infinity, maxValue = Infinity } = limits
  return value === undefined || (value >= minValue && value <= maxValue) ? text : before
}

export const parseDecimal = (text: string) => (text ? Number(text) : undefined)
