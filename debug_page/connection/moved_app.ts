/**
 * Finds the app after a restart. It uses the first free port of ten, which may differ from the port
 * at which this page was opened.
 */

import { isPhoneAt } from '#debug_page/connection/phone.ts'

const ports = Array.from({ length: 10 }, (_, index) => 9000 + index)

/** Undefined if the same phone answers at no other port. */
export async function findNewPort(): Promise<number | undefined> {
  const others = ports.filter((port) => String(port) !== location.port)
  const areFound = await Promise.all(others.map(isPhoneAt))
  return others.find((_, index) => areFound[index])
}
