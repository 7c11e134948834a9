/** Parses and formats JSON without losing digits of large numbers. */

import { stringify } from 'lossless-json'
import { parseInOrder } from '#packages/q_debug_tools/json_in_order.ts'

/** Undefined if the text is no JSON. Numbers become `LosslessNumber`s. */
export function parsedJson(text: string | null): unknown {
  if (text === null) return undefined
  try {
    return parseInOrder(text)
  } catch {
    return undefined
  }
}

/** Formatted with an indentation of two spaces. */
export const toJson = (value: unknown): string => stringify(value, null, 2) ?? 'null'
