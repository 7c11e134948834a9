/** Repeats clicks that the app ignores, as users do: it takes none on what has just appeared. */

import type { Locator, Page } from 'playwright'

/** The clicks of each action. */
const clickActions = { click: 1, dblclick: 2, check: 1 }

/** To be called before the page loads the app. */
export async function bePatient(page: Page): Promise<void> {
  await page.addInitScript(countIgnoredClicks)
  const locators = Object.getPrototypeOf(page.locator('body'))
  if (patientLocators.has(locators)) return
  patientLocators.add(locators)
  for (const [name, clicks] of Object.entries(clickActions)) {
    const act = locators[name]
    locators[name] = async function (this: Locator, options?: object) {
      const before = await ignoredClicks(this.page())
      const failure = await act.call(this, options).catch((error: unknown) => error)
      const ignored = (await ignoredClicks(this.page())) - before
      if (ignored === clicks) return locators[name].call(this, options)
      if (failure) throw failure
    }
  }
}

const patientLocators = new WeakSet()

/** Runs before the app, whose guard stops ignored clicks at the window. */
function countIgnoredClicks(): void {
  window.ignoredClicks = 0
  window.addEventListener('click', () => window.ignoredClicks++, true)
  document.addEventListener('click', () => window.ignoredClicks--, true)
}

declare global {
  interface Window {
    ignoredClicks: number
  }
}

/** None for a page that the click itself has closed or left. */
const ignoredClicks = (page: Page) => page.evaluate(() => window.ignoredClicks).catch(() => 0)
