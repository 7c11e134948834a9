/** Checks that a call was signed by a phone that shares the server's key. */

import { createHmac, timingSafeEqual } from 'node:crypto'

/** The text that a phone signs: the query, sorted by name, and the body as it was sent. */
function signedText(query: URLSearchParams, body: string): string {
  const byName = new Map(query)
  const names = [...byName.keys()].sort()
  return `${names.map((name) => `${name}=${byName.get(name)}&`).join('')}json=${body}`
}

export function isSigned(
  call: { query: URLSearchParams; body: string; signature: string },
  key: string,
): boolean {
  const expected = createHmac('sha256', key).update(signedText(call.query, call.body)).digest('hex')
  const given = Buffer.from(call.signature)
  return given.length === expected.length && timingSafeEqual(given, Buffer.from(expected))
}
