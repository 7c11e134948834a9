/** The PIN that the panel shows, and what keeps others from trying out all of them. */

import { type PreferenceValue, preferences } from '#platform/preferences.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const keys = {
  pin: 'QDebugTools_PIN',
  madeAt: 'QDebugTools_PIN_TS',
  wrongPins: 'QDebugTools_PIN_WRONG',
}
const lifetime = 24 * 60 * 60 * 1000

/** How many wrong PINs can be tried at once. */
const tries = 10
/** Milliseconds until one more can be. In a day that makes one or two of a hundred PINs. */
const timePerTry = 10 * 60 * 1000

/** The count belongs to the PIN, however often the app is started. */
export class PinCheck {
  private readonly wrongPins = new Set<string>()

  private constructor(
    readonly pin: string,
    private readonly madeAt: number,
    private wrongCount: number,
  ) {}

  /** Its PIN is kept as long as the process, and for the next ones within a day. */
  static async load(): Promise<PinCheck> {
    const stored: Record<string, PreferenceValue> = await preferences.readAll()
    const { [keys.pin]: pin, [keys.madeAt]: madeAt, [keys.wrongPins]: wrongCount } = stored
    if (typeof pin === 'string' && pin && typeof madeAt === 'number') {
      const age = Date.now() - madeAt
      // Below 0 the clock was set back.
      const isYoung = age >= 0 && age < lifetime
      if (isYoung) return new PinCheck(pin, madeAt, Number(wrongCount ?? 0))
    }
    const made = new PinCheck(fourDigits(), Date.now(), 0)
    await preferences.write(keys.madeAt, made.madeAt)
    await preferences.write(keys.pin, made.pin)
    await preferences.write(keys.wrongPins, null)
    return made
  }

  /** Tells phones apart, and nothing about the PIN. */
  get phone(): string {
    return this.madeAt.toString(36)
  }

  /** While it is locked, the right PIN is refused like any other that was not tried before. */
  check(given: string): 'granted' | 'refused' | 'locked' {
    // An old PIN, which a page may send many times, counts once.
    if (!given || this.wrongPins.has(given)) return 'refused'
    const earned = Math.floor((Date.now() - this.madeAt) / timePerTry)
    if (this.wrongCount >= tries + Math.max(0, earned)) return 'locked'
    if (given === this.pin) return 'granted'
    this.wrongPins.add(given)
    this.count(this.wrongCount + 1)
    return 'refused'
  }

  /** For who holds the phone. */
  unlock(): void {
    this.wrongPins.clear()
    this.count(0)
  }

  private count(wrongCount: number): void {
    this.wrongCount = wrongCount
    unawaited(preferences.write(keys.wrongPins, wrongCount), 'Counting the wrong PINs')
  }
}

function fourDigits(): string {
  // Rejection sampling against modulo bias: 250 is the largest multiple of ten in a byte.
  const draw = (): number => {
    const [byte = 0] = crypto.getRandomValues(new Uint8Array(1))
    return byte < 250 ? byte % 10 : draw()
  }
  return Array.from({ length: 4 }, draw).join('')
}
