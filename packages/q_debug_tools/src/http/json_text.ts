/** JSON as people read it, with all digits of its numbers. */

import { parse, stringify } from 'lossless-json'

/** Undefined where the text is no JSON. Numbers are `LosslessNumber`s. */
export function parsedJson(text: string | null): unknown {
  if (text === null) return undefined
  try {
    // A key that comes twice, which is allowed, counts as it does in the app: the last one holds.
    return parse(text, null, { onDuplicateKey: ({ newValue }) => newValue })
  } catch {
    return undefined
  }
}

/** Indented by two spaces a level. */
export const toJson = (value: unknown): string => stringify(value, null, 2) ?? 'null'
