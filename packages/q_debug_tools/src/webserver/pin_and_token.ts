/** Authenticates browsers: by the PIN that the panel shows, or by a token in plain addresses. */

import { type PreferenceValue, preferences } from '#platform/preferences.ts'

const keys = { pin: 'QDebugTools_PIN', madeAt: 'QDebugTools_PIN_TS' }
const lifetime = 24 * 60 * 60 * 1000

/** Kept as long as the process, and for the next ones within a day. */
export async function loadPin(): Promise<string> {
  const stored: Record<string, PreferenceValue> = await preferences.readAll()
  const { [keys.pin]: pin, [keys.madeAt]: madeAt } = stored
  const isYoung = typeof madeAt === 'number' && Date.now() - madeAt < lifetime
  if (isYoung && typeof pin === 'string' && pin) return pin
  const made = fourDigits()
  await preferences.write(keys.madeAt, Date.now())
  await preferences.write(keys.pin, made)
  return made
}

export function fourDigits(): string {
  // Rejection sampling against modulo bias: 250 is the largest multiple of ten in a byte.
  const draw = (): number => {
    const [byte = 0] = crypto.getRandomValues(new Uint8Array(1))
    return byte < 250 ? byte % 10 : draw()
  }
  return Array.from({ length: 4 }, draw).join('')
}
