/*
 * Each row is one edit of a number field: the text before, the text after, and what the field
 * keeps.
 */
import { expect, test } from 'vitest'
import { acceptDecimal } from '#app/widgets/filter/decimal_field.ts'

const percent = { minValue: 0, maxValue: 100 }

// Losing the dot of "10.5" gives 105, which is over the limit, so the old text returns. An empty
// field passes even below a minimum, or it could not be cleared.
test.each([
  { before: '', edited: '.', text: '0.' },
  { before: '1.2', edited: '1.2.', text: '1.2' },
  { before: '1.23', edited: '1.234', text: '1.234' },
  { before: '1.234', edited: '1.2345', text: '1.234' },
  { before: '', edited: '¥ 1,200', text: '1200' },
  { before: '12345678', edited: '123456789', text: '12345678' },
  { before: '10', edited: '100', limits: percent, text: '100' },
  { before: '10', edited: '101', limits: percent, text: '10' },
  { before: '10.5', edited: '105', limits: percent, text: '10.5' },
  { before: '5', edited: '', limits: { minValue: 5 }, text: '' },
])('"$before" edited to "$edited" is "$text"', ({ before, edited, limits = {}, text }) =>
  expect(acceptDecimal(before, edited, limits)).toBe(text),
)
