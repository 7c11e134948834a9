/** Parses and formats JSON without losing digits of large numbers, such as the ids of videos. */

import { stringify } from 'lossless-json'
import { parseInOrder } from '#packages/q_debug_tools/json_in_order.ts'

/** Integers that are too large for a number become a `bigint`. */
export const parseExactly = (text: string): unknown => parseInOrder(text, readNumber)

export const formatJson = (value: unknown): string => stringify(value, null, 2) ?? ''

/** Undefined if the text is no JSON. */
export function tryParse(text: string): unknown {
  try {
    return parseExactly(text)
  } catch {
    return undefined
  }
}

function readNumber(digits: string): number | bigint {
  const isLarge = /^-?\d{16,}$/.test(digits) && !Number.isSafeInteger(Number(digits))
  return isLarge ? BigInt(digits) : Number(digits)
}
