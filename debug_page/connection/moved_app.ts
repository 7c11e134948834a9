/**
 * The app takes the first free port of ten. When it is started anew, another program may have taken
 * the one at which this page was opened.
 */

import { phoneOf, thisPhone } from '#debug_page/connection/calls.ts'

const ports = Array.from({ length: 10 }, (_, index) => 9000 + index)
const patience = 2_000

/** Undefined while the same phone answers at no other port. */
export async function findNewPort(): Promise<number | undefined> {
  const others = ports.filter((port) => String(port) !== location.port)
  const phones = await Promise.all(others.map(phoneAt))
  return others.find((_, index) => phones[index] && phones[index] === thisPhone())
}

/** It refuses to answer without a PIN, but says which phone it is. */
async function phoneAt(port: number): Promise<string | null> {
  try {
    const signal = AbortSignal.timeout(patience)
    return phoneOf(await fetch(`http://${location.hostname}:${port}/api/app/info`, { signal }))
  } catch {
    return null
  }
}
