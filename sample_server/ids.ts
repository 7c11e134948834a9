/**
 * The ids that phones get. The content is numbered, and most of its ids have 19 digits, as those of
 * services with many films. A JavaScript number would round them to the id of something else.
 */

const firstLongId = 5_190_438_216_700_000_000n

/** So that each list has ids of both lengths. */
const hasShortId = (number: number) => number % 7 === 3

export const idOf = (number: number): bigint =>
  hasShortId(number) ? BigInt(number) : firstLongId + BigInt(number)

/**
 * The number of what an id stands for, or null for no id at all. Earlier versions of this server
 * gave out the numbers themselves, and phones have stored them.
 */
export function numberOf(id: unknown): number | null {
  if (!/^\d+$/.test(String(id))) return null
  const value = BigInt(String(id))
  return Number(value > firstLongId ? value - firstLongId : value)
}
