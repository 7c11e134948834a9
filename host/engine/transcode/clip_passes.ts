/** Which stretches of a clip fill the time that its slot asks for. All times are seconds. */

export interface Pass {
  readonly from: number
  readonly to: number
  /** When it begins in the new film. */
  readonly at: number
}

/** So little at the end is bridged by the last picture: a flash of the first one would be seen. */
const bridged = 0.1

/**
 * A clip that ends too early begins again where its stretch began, as it does on the crop page.
 * Without a length asked for, the rest of the clip is taken.
 */
export function clipPasses(clip: number, start: number, asked: number) {
  const first = start > 0 && start < clip - bridged ? start : 0
  const rest = Math.max(clip - first, 1 / 30) // a film of one picture may say that it lasts no time
  const length = asked > 0 ? asked : rest
  const passes: Pass[] = []
  for (let at = 0; at === 0 || length - at > bridged; at += rest) {
    passes.push({ from: first, to: first + Math.min(rest, length - at), at })
  }
  return { length, passes }
}
