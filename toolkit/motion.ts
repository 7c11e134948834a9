/** How elements come and go. Waiting for it always ends, also while the browser draws nothing. */

export interface Motion {
  readonly duration: number
  readonly easing?: string
}

/** Moves the element from this look to its own. */
export const appear = (element: Element, from: Keyframe, motion: Motion) =>
  move(element, [from, {}], motion)

/** Moves the element from what it looks like now to this look, and leaves it there. */
export const disappear = (element: Element, to: Keyframe, motion: Motion) =>
  move(element, [{}, to], { ...motion, fill: 'forwards' })

async function move(
  element: Element,
  keyframes: Keyframe[],
  { duration, easing = 'ease-out', ...rest }: Motion & { fill?: FillMode },
): Promise<void> {
  if (matchMedia('(prefers-reduced-motion: reduce)').matches) return
  const animation = element.animate(keyframes, { duration, easing, ...rest })
  const late = new Promise<void>((resolve) => setTimeout(resolve, duration + 100))
  await Promise.race([animation.finished.catch(() => {}), late])
  animation.finish()
}
