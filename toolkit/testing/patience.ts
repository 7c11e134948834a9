/**
 * Lets the clicks of all tests wait as users do, who look first: the app takes no tap on what has
 * only just come. Fingers and the mouse of `hand.ts` stay as quick as a test wants them.
 */

import { Locator } from '@vitest/browser/locators'
import { isTapIgnored } from '#toolkit/tap_guard.ts'

const nextFrame = () => new Promise(requestAnimationFrame)

/** Whether a tap on the element would count now. */
export function takesTaps(element: Element): boolean {
  let isIgnored = false
  const look = (event: Event) => {
    isIgnored = isTapIgnored(event)
  }
  element.addEventListener('look', look, { once: true })
  element.dispatchEvent(new Event('look'))
  return !isIgnored
}

const { click } = Locator.prototype
Locator.prototype.click = async function (options) {
  const end = performance.now() + 60_000
  // Without an element, the click itself tells what is missing.
  while (performance.now() < end) {
    const element = this.query()
    if (element && takesTaps(element)) break
    await nextFrame()
  }
  await click.call(this, options)
}
