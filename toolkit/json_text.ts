/**
 * JSON for texts that hold ids of the server. These have up to 64 bits, and numbers are exact only
 * below 2^53: larger integers are read and written as `bigint`s.
 */

import { parse, stringify } from 'lossless-json'

/** Not the digits behind a decimal point, which many figures have. */
const longInteger = /[:,[\s]-?\d{16}/

export const parseJson = (text: string): unknown =>
  longInteger.test(text)
    ? parse(text, null, { parseNumber, onDuplicateKey: ({ newValue }) => newValue })
    : JSON.parse(text)

function parseNumber(digits: string): number | bigint {
  const number = Number(digits)
  return Number.isSafeInteger(number) || !/^-?\d+$/.test(digits) ? number : BigInt(digits)
}

/** A `bigint` becomes a JSON number, whatever its size. The replacer works as in `JSON.stringify`. */
export function writeJson(
  value: unknown,
  replacer?: (key: string, value: unknown) => unknown,
): string {
  try {
    return JSON.stringify(value, replacer) ?? 'null'
  } catch {
    // It is fast, but refuses every `bigint`.
    return stringify(value, replacer) ?? 'null'
  }
}
