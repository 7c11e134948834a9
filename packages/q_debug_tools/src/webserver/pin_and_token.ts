/** Authenticates browsers: by the PIN that the panel shows, or by a token in plain addresses. */

import { type PreferenceValue, preferences } from '#platform/preferences.ts'
import { startAge } from '#toolkit/start_age.ts'

const keys = { pin: 'QDebugTools_PIN', madeAt: 'QDebugTools_PIN_TS' }
const lifetime = 24 * 60 * 60 * 1000

/** How many wrong PINs can be tried at once. */
const tries = 10
/** Milliseconds until one more can be. In a day that makes one or two of a hundred PINs. */
const timePerTry = 10 * 60 * 1000

export type Access = 'granted' | 'refused' | 'locked'

/** Against trying out all PINs. */
export class PinCheck {
  private readonly wrongPins = new Set<string>()
  private readonly age = startAge()

  constructor(private readonly pin: string) {}

  /** While it is locked, the right PIN is refused like any other that was not tried before. */
  check(given: string): Access {
    // An old PIN, which a page may send many times, counts once.
    if (!given || this.wrongPins.has(given)) return 'refused'
    const allowed = tries + Math.floor(this.age() / timePerTry)
    if (this.wrongPins.size >= allowed) return 'locked'
    if (given === this.pin) return 'granted'
    this.wrongPins.add(given)
    return 'refused'
  }
}

/** Kept as long as the process, and for the next ones within a day. */
export async function loadPin(): Promise<string> {
  const stored: Record<string, PreferenceValue> = await preferences.readAll()
  const { [keys.pin]: pin, [keys.madeAt]: madeAt } = stored
  const age = typeof madeAt === 'number' ? Date.now() - madeAt : lifetime
  // Below 0 the clock was set back.
  const isYoung = age >= 0 && age < lifetime
  if (isYoung && typeof pin === 'string' && pin) return pin
  const made = fourDigits()
  await preferences.write(keys.madeAt, Date.now())
  await preferences.write(keys.pin, made)
  return made
}

function fourDigits(): string {
  // Rejection sampling against modulo bias: 250 is the largest multiple of ten in a byte.
  const draw = (): number => {
    const [byte = 0] = crypto.getRandomValues(new Uint8Array(1))
    return byte < 250 ? byte % 10 : draw()
  }
  return Array.from({ length: 4 }, draw).join('')
}
