/** Parses JSON for testers, who see the members of objects in the order of the text. */

import { parse } from 'lossless-json'

/** JavaScript lists these before all others, and sorts them. */
const numericKeys = /(?<!\\)"(\d+)"(?=\s*:)/g

/** The last one of repeated keys counts, as in the app. */
export function parseInOrder(text: string, parseNumber?: (digits: string) => unknown): unknown {
  const marked = text.replace(numericKeys, '"\\u0000$1"')
  return parse(marked, marked === text ? null : withoutMarks, {
    ...(parseNumber && { parseNumber }),
    onDuplicateKey: ({ newValue }) => newValue,
  })
}

function withoutMarks(_key: string, value: unknown): unknown {
  if (typeof value !== 'object' || value === null) return value
  const members = Object.entries(value)
  if (!members.some(([key]) => key.startsWith('\0'))) return value
  const plain = members.map(([key, member]) => [key.replace(/^\0/, ''), member] as const)
  const keys = [...new Set(plain.map(([key]) => key))]
  return new Proxy(Object.fromEntries(plain), { ownKeys: () => keys })
}
