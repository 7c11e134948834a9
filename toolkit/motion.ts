/**
 * Animations of elements that enter, leave or move. Each promise settles, even in a hidden page,
 * where animations are suspended.
 */

import { unawaited } from '#toolkit/unawaited.ts'

export interface Motion {
  readonly duration: number
  readonly easing?: string
}

/** Whether the user prefers reduced motion. */
export const reducesMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches

/** Animates the element from this style to its own. */
export const appear = (element: Element, from: Keyframe, motion: Motion) =>
  move(element, [from, {}], motion)

/** Animates the element from its own style to this one, which it keeps. */
export const disappear = (element: Element, to: Keyframe, motion: Motion) =>
  move(element, [{}, to], { ...motion, fill: 'forwards' })

/**
 * A FLIP animation, for elements that a change moves within their row: they glide instead of
 * jumping. Called before the change; what it returns is called after it.
 */
export function glide(elements: readonly Element[]): () => void {
  const placeOf = (element: Element) => element.getBoundingClientRect().left
  const seen = elements.map((element) => ({ element, left: placeOf(element) }))
  return () => {
    for (const { element, left } of seen) {
      for (const running of element.getAnimations()) running.cancel()
      const distance = left - placeOf(element)
      if (Math.abs(distance) < 1) continue
      unawaited(appear(element, { translate: `${distance}px` }, { duration: 250 }), 'gliding')
    }
  }
}

async function move(
  element: Element,
  keyframes: Keyframe[],
  { duration, easing = 'ease-out', ...rest }: Motion & { fill?: FillMode },
): Promise<void> {
  if (reducesMotion()) return
  const animation = element.animate(keyframes, { duration, easing, ...rest })
  const late = new Promise<void>((resolve) => setTimeout(resolve, duration + 100))
  await Promise.race([animation.finished.catch(() => {}), late])
  // Not for a cancelled animation, which `finish` would bring back.
  if (animation.playState === 'running') animation.finish()
}
