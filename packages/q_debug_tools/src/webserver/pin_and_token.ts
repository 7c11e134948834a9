/** The PIN in the panel, with protection against guessing it. */

import { type PreferenceValue, preferences } from '#platform/preferences.ts'
import { unawaited } from '#toolkit/unawaited.ts'

const keys = {
  pin: 'QDebugTools_PIN',
  madeAt: 'QDebugTools_PIN_TS',
  wrongPins: 'QDebugTools_PIN_WRONG',
}
const lifetime = 24 * 60 * 60 * 1000

/** The number of wrong PINs that are allowed at once. */
const tries = 10
/**
 * Milliseconds until another wrong PIN is allowed. In a day that covers one or two percent of all
 * PINs.
 */
const timePerTry = 10 * 60 * 1000

/**
 * Checks PINs and counts the wrong ones. The count is stored with the PIN, and survives restarts.
 */
export class PinCheck {
  private readonly wrongPins = new Set<string>()

  private constructor(
    readonly pin: string,
    private readonly madeAt: number,
    private wrongCount: number,
  ) {}

  /**
   * Loads the stored PIN, or makes a new one after a day. While the app runs it does not change.
   */
  static async load(): Promise<PinCheck> {
    const stored: Record<string, PreferenceValue> = await preferences.readAll()
    const { [keys.pin]: pin, [keys.madeAt]: madeAt, [keys.wrongPins]: wrongCount } = stored
    if (typeof pin === 'string' && pin && typeof madeAt === 'number') {
      const age = Date.now() - madeAt
      // A negative age means that the clock was set back.
      const isYoung = age >= 0 && age < lifetime
      if (isYoung) return new PinCheck(pin, madeAt, Number(wrongCount ?? 0))
    }
    const made = new PinCheck(fourDigits(), Date.now(), 0)
    await preferences.write(keys.madeAt, made.madeAt)
    await preferences.write(keys.pin, made.pin)
    await preferences.write(keys.wrongPins, null)
    return made
  }

  /** While the check is locked, even the right PIN is refused. */
  check(given: string): 'granted' | 'refused' | 'locked' {
    // A wrong PIN counts once, since a page may keep sending an outdated one.
    if (!given || this.wrongPins.has(given)) return 'refused'
    const earned = Math.floor((Date.now() - this.madeAt) / timePerTry)
    if (this.wrongCount >= tries + Math.max(0, earned)) return 'locked'
    if (given === this.pin) return 'granted'
    this.wrongPins.add(given)
    this.count(this.wrongCount + 1)
    return 'refused'
  }

  /** Called when a tester unlocks the check on the phone. */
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
