/** Loops a clip until it fills the duration that its slot asks for. All times are seconds. */

export interface Pass {
  readonly from: number
  readonly to: number
  /** The timestamp at which it begins in the new film. */
  readonly at: number
}

/**
 * A remainder so short is bridged by holding the last frame: a flash of the first one would be
 * seen.
 */
const bridged = 0.1

/**
 * A clip that ends too early loops from its in point, as it does on the crop page. Without a
 * duration asked for, the rest of the clip is taken.
 */
export function loopClip(clip: number, start: number, asked: number) {
  const first = start > 0 && start < clip - bridged ? start : 0
  const rest = Math.max(clip - first, 1 / 30) // a film of one picture may say that it lasts no time
  const length = asked > 0 ? asked : rest
  const passes: Pass[] = []
  for (let at = 0; at === 0 || length - at > bridged; at += rest) {
    passes.push({ from: first, to: first + Math.min(rest, length - at), at })
  }
  return { length, passes }
}
