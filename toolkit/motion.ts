/** How elements come, go and change their places. Waiting for it always ends, also out of sight. */

import { unawaited } from '#toolkit/unawaited.ts'

export interface Motion {
  readonly duration: number
  readonly easing?: string
}

/** Whether the user wants things to change their places at once, and to stand still otherwise. */
export const reducesMotion = () => matchMedia('(prefers-reduced-motion: reduce)').matches

/** Moves the element from this look to its own. */
export const appear = (element: Element, from: Keyframe, motion: Motion) =>
  move(element, [from, {}], motion)

/** Moves the element from what it looks like now to this look, and leaves it there. */
export const disappear = (element: Element, to: Keyframe, motion: Motion) =>
  move(element, [{}, to], { ...motion, fill: 'forwards' })

/**
 * For elements that a change puts elsewhere in their row: they glide there instead of jumping.
 * Called before the change; what it returns is called after it.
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
  // One that was cancelled meanwhile would come back.
  if (animation.playState === 'running') animation.finish()
}
