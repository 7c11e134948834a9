/** Parses and formats JSON without losing digits of large numbers. */

import { parse, stringify } from 'lossless-json'

/** Undefined if the text is no JSON. Numbers become `LosslessNumber`s. */
export function parsedJson(text: string | null): unknown {
  if (text === null) return undefined
  try {
    // Repeated keys are allowed; as in the app, the last one counts.
    return parse(text, null, { onDuplicateKey: ({ newValue }) => newValue })
  } catch {
    return undefined
  }
}

/** Formatted with an indentation of two spaces. */
export const toJson = (value: unknown): string => stringify(value, null, 2) ?? 'null'
