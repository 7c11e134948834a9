/*
 * Follows the entry cards of the home tab through the real tab page and compares the complete
 * sequence of records. Each visit starts with a card and ends with an event that selects the home
 * tab again, as the cards can only be tapped there.
 */
import { createRoot } from 'react-dom/client'
import { expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { AppTab } from '#app/events/app_tab.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import IndexPage from '#app/pages/index/index_page.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { startRecordLog } from '#packages/bq_perf_base/testing/record_log.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

const { records } = startRecordLog()

test('a visit to the inspiration page is recorded after the tap, and on the tab that is shown', async () => {
  appNavigator.init({ pages: new Map(), interceptors: [] })
  unawaited(appNavigator.push({ name: '/', view: <IndexPage /> }), 'the tabs')
  createRoot(document.body).render(<NavigatorView navigator={appNavigator} />)

  // Both waits matter: the page has to be seen before it is left, and be gone before the next card
  // is tapped, or the records of two visits could mix.
  const visit = async (title: string) => {
    await page.getByRole('button', { name: title }).click()
    await expect.element(page.getByText('优质广告')).toBeVisible()
    eventBus.fire(AppTab.HomePage)
    await expect.element(page.getByText('优质广告')).not.toBeVisible()
  }
  for (const title of ['创意学院', '广告灵感', '广告灵感']) await visit(title)

  const college = ['TAB', 'HOME_BUTTON']
  // The card writes two click records, and the page adds its own with a number that rises by one
  // per visit.
  const ads = (visit: string) => ['TAB', 'HOME_BUTTON', `INSPIRATION_GOOD_AD-${visit}`]
  // Shows are known by their identity; clicks have none and fall back to their action.
  const readNames = () =>
    records
      .filter(({ details }) => details !== 'Element')
      .map(({ identity, action }) => identity ?? action)
  // The college has no records of its visits. The page itself has taken the first number.
  await vi.waitFor(
    () => expect(readNames()).toEqual(['HOME-1', ...college, ...ads('2'), ...ads('3')]),
    60_000,
  )
})
