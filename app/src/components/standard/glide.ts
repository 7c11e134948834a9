/** For elements that a change puts elsewhere in their row: they glide there instead of jumping. */

import { appear } from '#toolkit/motion.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Called before the change; what it returns is called after it. */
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
