import { expect, test } from 'vitest'
import { getCountByWan } from '#app/utils/string_utils.ts'

test.each([
  [10000, '10000'],
  [10001, '1.0w'],
  [12345, '1.2w'],
])('%i is shown as %s', (count, text) => expect(getCountByWan(count)).toBe(text))
