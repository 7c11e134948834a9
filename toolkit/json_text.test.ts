/*
 * Integers beyond 2^53 must survive reading and writing digit for digit, while those below stay
 * plain numbers.
 */
import { expect, test } from 'vitest'
import { parseJson, writeJson } from '#toolkit/json_text.ts'

// The second row puts both sides of the limit into one text: 2^53 + 1 must become a `bigint`,
// while 2^53 - 1 is still safe and stays a number.
test.each([
  ['[5190000000000000123, -9223372036854775807]', [5190000000000000123n, -9223372036854775807n]],
  ['{"id":9007199254740993,"count":9007199254740991}', { id: 2n ** 53n + 1n, count: 2 ** 53 - 1 }],
  // A text, a fraction and an exponent are no ids.
  [
    '["a,5190000000000000123",0.1234567890123456789,5190000000000000123e1]',
    ['a,5190000000000000123', 0.12345678901234568, 51900000000000000000],
  ],
  ['{"id":5190000000000000123,"id":7}', { id: 7 }],
])('reads %s with all its digits', (text, value) => {
  expect(parseJson(text)).toStrictEqual(value)
})

test('writes ids of any size as numbers, and leaves out what JSON does', () => {
  const value = { id: 5190000000000000123n, short: 7n, none: undefined, list: [undefined, 'a"b'] }
  expect(writeJson(value)).toBe('{"id":5190000000000000123,"short":7,"list":[null,"a\\"b"]}')
})
