/*
 * Drives the real tab page through taps, events and the back key, and checks what is visible and
 * what is recorded. The page is rendered once for the whole file, so the tests run in order on
 * shared state: the selected tab, the tabs already made and the logged-in user carry over from one
 * to the next. Only the log of records is emptied before each test.
 */
import { createRoot } from 'react-dom/client'
import { beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { page } from 'vitest/browser'
import { AppTab } from '#app/events/app_tab.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { CreationBloc } from '#app/pages/creation/bloc/creation_bloc.ts'
import IndexPage from '#app/pages/index/index_page.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { AccountManager } from '#app/service/account/account_manager.ts'
import { loggedInUser } from '#app/service/account/testing/logged_in_user.ts'
import { startRecordLog } from '#packages/bq_perf_base/testing/record_log.ts'
import { NavigatorView } from '#toolkit/navigator/navigator_view.tsx'
import { OverlayLayer } from '#toolkit/overlays.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

const { records } = startRecordLog()
const bar = page.getByRole('navigation')
const tab = (name: string) => bar.getByRole('button', { name })
/**
 * The views of the tabs made so far. The list grows as tabs are first selected, so it has to be
 * read anew each time.
 */
const views = () => document.querySelectorAll<HTMLElement>('main > div')

/**
 * The parameters of clicks, and the page ids of shows. Records of parts of the pages are left out.
 */
const readRecords = () =>
  records
    .filter(({ details }) => details !== 'Element')
    .map(({ identity, params }) => identity ?? JSON.parse(`${params}`))
/**
 * Compares the complete list and retries, because records may arrive late. An unexpected extra
 * record fails it too.
 */
const expectRecords = (...expected: unknown[]) =>
  vi.waitFor(() => expect(readRecords()).toEqual(expected), 60_000)

beforeAll(async () => {
  document.documentElement.style.setProperty('--inset-bottom', '24px')
  const login = { transition: 'none', view: () => '登录页' } as const
  appNavigator.init({ pages: new Map([['plumo://dock/login', login]]), interceptors: [] })
  unawaited(appNavigator.push({ name: '/', view: <IndexPage /> }), 'the tabs')
  createRoot(document.body).render(
    <OverlayLayer>
      <NavigatorView navigator={appNavigator} />
    </OverlayLayer>,
  )
  // Waits for the first show of the home tab, so that it cannot slip into the records of the first
  // test.
  await expectRecords('HOME-1')
})
beforeEach(() => {
  // Empties the array in place, since the log keeps writing to this same one.
  records.length = 0
})

test('a tab is rendered when it is first selected; taps and shows are recorded', async () => {
  // At the start the home tab is the only view; the others have not been made.
  const [home = null, ...others] = views()
  expect(others).toEqual([])

  await tab('灵感').click()
  await expectRecords({ rank: 1, index: 1 }, 'INSPIRATION_GOOD_AD-1', 'INSPIRATION_GOOD_AD-2')
  await expect.element(tab('灵感')).toHaveAttribute('aria-current', 'page')
  // The home view is hidden but stays in the document, which is why `home` can be used again
  // below.
  await expect.element(home).not.toBeVisible()

  records.length = 0
  eventBus.fire(AppTab.HomePage)
  await expect.element(home).toBeVisible()
  unawaited(appNavigator.push({ name: 'next', view: 'next', transition: 'none' }), 'next')
  await expect.element(page.getByText('next')).toBeVisible()
  appNavigator.pop()
  await expectRecords('HOME-1', 'INSPIRATION_GOOD_AD-2')
})

test('a tap counts at once after one on the bar, but a double tap within a tab hits only that one', async () => {
  // Sends a press and a click, and tells whether the click went through: `dispatchEvent` returns
  // false when a listener has called `preventDefault` on a cancelable event.
  const isTaken = (view: HTMLElement | undefined) => {
    view?.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
    return view?.dispatchEvent(
      new MouseEvent('click', { bubbles: true, cancelable: true, detail: 1 }),
    )
  }
  // The page has only just come back from behind another one.
  await vi.waitFor(() => expect(isTaken(views()[0])).toBe(true), 60_000)
  await tab('灵感').click()
  const [home, inspiration] = views()
  // The tap on the bar came just before, yet the first one inside the new view must not be taken
  // for its second half.
  expect(isTaken(inspiration)).toBe(true)
  eventBus.fire(AppTab.HomePage)
  // Taps every 5 ms until one is refused, which shows that a tap soon after another in the same
  // view is held back.
  await vi.waitFor(() => expect(isTaken(home)).toBe(false), { timeout: 60_000, interval: 5 })
})

// Needs a logged-out user at its start, and leaves a logged-in one to the tests after it.
test('the analysis asks for a login unless the user is logged in', async () => {
  await tab('数据').click()
  await expect.element(page.getByText('登录页')).toBeVisible()
  appNavigator.pop()
  // The tab was selected behind the login page, and stays so when that is closed without a login.
  await expect.element(tab('数据')).toHaveAttribute('aria-current', 'page')

  AccountManager.instance.user = loggedInUser()
  await tab('数据').click()
  // The tab page is still on top, so no login page was pushed this time.
  expect(appNavigator.top?.name).toBe('/')
})

test('the filter panel of the creation tab dims the tab bar until that is tapped', async () => {
  const shade = page.getByRole('button', { name: '关闭' })
  const creation = CreationBloc.instance
  creation.openPanel()
  await shade.click({ position: { x: 10, y: 10 } })
  await expect.element(shade).not.toBeInTheDocument()
  // The shade does not just vanish: its tap has closed the panel in the bloc as well.
  expect(creation.panel.value).toBeNull()
})

test('the back key leaves only when it is pressed twice within 2.5 s', async () => {
  // Sets the time by hand, so the test needs no real waiting.
  const clock = vi.spyOn(performance, 'now')
  const staysAt = async (time: number) => {
    clock.mockReturnValue(time)
    return appNavigator.maybePop()
  }
  expect(await staysAt(10_000)).toBe(true)
  await expect.element(page.getByText('再次点击退出应用')).toBeVisible()
  // 2,600 ms after the first press is too late, so this one counts as a new first press.
  expect(await staysAt(12_600)).toBe(true)
  // 15,100 − 12,600 = 2,500 ms, exactly the limit, which still counts as in time.
  expect(await staysAt(15_100)).toBe(false)
  clock.mockRestore()
})
