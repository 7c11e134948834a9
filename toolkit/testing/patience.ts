/**
 * Delays clicks in tests until the app takes them: it ignores taps on what has just appeared. As a
 * set-up file of the tests it does so for all clicks.
 */

import { Locator } from '@vitest/browser/locators'
import { isTapIgnored } from '#toolkit/tap_guard.ts'

/**
 * In milliseconds. After that the click is made in any case, and its failure tells what is missing.
 */
const longestWait = 20_000

/** Resolves when a tap on the element would count. */
export async function untilTappable(find: () => Element | null): Promise<void> {
  const end = performance.now() + longestWait
  while (performance.now() < end) {
    const element = find()
    if (element && takesTaps(element)) return
    await new Promise(requestAnimationFrame)
  }
}

function takesTaps(element: Element): boolean {
  let isIgnored = false
  const look = (event: Event) => {
    isIgnored = isTapIgnored(event)
  }
  element.addEventListener('look', look, { once: true })
  element.dispatchEvent(new Event('look'))
  return !isIgnored
}

const { click, dblClick } = Locator.prototype
Locator.prototype.click = async function (options) {
  await untilTappable(() => this.query())
  await click.call(this, options)
}
Locator.prototype.dblClick = async function (options) {
  await untilTappable(() => this.query())
  await dblClick.call(this, options)
}
