/** Numbers as they are typed into a field. */

import { cutText } from '#toolkit/text_rules.ts'

interface Limits {
  readonly minValue?: number | undefined
  readonly maxValue?: number | undefined
}

const cut = cutText(8)

/** The text of a field after an edit; the old text if the edit is refused. */
export function acceptDecimal(before: string, edited: string, limits: Limits): string {
  const digits = cut(before, edited.replace(/[^\d.]/g, ''))
  const text = digits === '.' ? '0.' : digits
  if (!/^\d*(\.\d{0,3})?$/.test(text)) return before
  const value = parseDecimal(text)
  const { minValue = -Infinity, maxValue = Infinity } = limits
  return value === undefined || (value >= minValue && value <= maxValue) ? text : before
}

export function parseDecimal(text: string): number | undefined {
  const value = Number(text)
  return text && Number.isFinite(value) ? value : undefined
}
