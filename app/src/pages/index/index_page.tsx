/**
 * The app's bottom page with its five tabs. Each is rendered when first selected, and then kept.
 */

import { useEffect, useState } from 'react'
import { throttleTime } from 'rxjs'
import type { TabId } from '#app/config/data.ts'
import { AppTab } from '#app/events/app_tab.ts'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { SetMinePageSelectedTabEvent } from '#app/events/set_mine_page_selected_tab_event.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import { getParams } from '#app/logger/logger_params.ts'
import styles from '#app/pages/index/index_page.module.css'
import { type Tab, tabs } from '#app/pages/index/tabs.ts'
import { updateMinePageSelectedIndex } from '#app/redux/actions.ts'
import { checkLogin, leaveLoginCheck } from '#app/routers/check_login.ts'
import { useDoubleTapBackExitApp } from '#app/utils/double_tap_back_exit_app.ts'
import { fetchAnimation, PlumoAnimatedImage } from '#app/widgets/plumo_animated_image.tsx'
import { BQPage, PageTab } from '#packages/bq_page/index.ts'
import { ErrorBoundary } from '#toolkit/error_boundary.tsx'
import { LazyView, loadView } from '#toolkit/lazy_view.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

/** Loaded with the creation tab, which alone needs it. */
const loadTemplateBackground = () => import('#app/pages/index/template_background.tsx')

/**
 * Being async, it turns an error thrown at once by `loadView` into a rejected promise, which
 * callers can wait for or hand to `unawaited`.
 */
const preload = async ({ load }: Tab) => loadView(load)

const home = tabs.find(({ id }) => id === 'home')
// Lets the first tab appear together with the bar.
if (home) await preload(home)

export default function IndexPage() {
  const [selected, setSelected] = useState<TabId>('home')
  // Milliseconds within which a second press of the back key leaves the app.
  useDoubleTapBackExitApp(2500)

  // Lets other parts of the app select a tab through the event bus. Unlike a tap on the bar, this
  // records no click and does not ask for a login.
  useEffect(() => {
    const wishes = eventBus.on(AppTab).subscribe(({ tabId }) => {
      leaveLoginCheck()
      setSelected(tabId)
    })
    return () => wishes.unsubscribe()
  }, [])

  // The Mine tab may still be loading. Of several quick requests the first one counts.
  useEffect(() => {
    // The first request passes and opens a window of 500 ms in which the rest are dropped: of
    // requests at 0, 200 and 600 ms, those at 0 and 600 are followed.
    const wishes = eventBus.on(SetMinePageSelectedTabEvent).pipe(throttleTime(500))
    const following = wishes.subscribe(({ index }) => updateMinePageSelectedIndex(index))
    return () => following.unsubscribe()
  }, [])

  // Fetches the animations of all tabs ahead, so that an icon need not wait for its own when the
  // tab is selected.
  useEffect(() => {
    for (const { active } of tabs) unawaited(fetchAnimation(active), `fetching ${active}`)
  }, [])

  const tap = (tab: Tab, index: number) => {
    Logger.addClickEventLog(LogConstant.homeTab, getParams({ index }))
    // False stands for the tap itself; `TabView` passes true when the page is shown.
    tab.recordShow(false)
    // Has to come before `checkLogin`: it ends an earlier check, and in the reverse order it would
    // hit the one just begun.
    leaveLoginCheck()
    // Not awaited, so the tab is selected right away, behind the login page if one opens.
    if (tab.asksForLogin) unawaited(checkLogin(), 'opening the login page')
    setSelected(tab.id)
  }

  return (
    <div className={styles.frame}>
      <main className={styles.views}>
        {tabs.map((tab) => (
          <TabView key={tab.id} tab={tab} isSelected={tab.id === selected} />
        ))}
      </main>
      <nav className={styles.bar}>
        {tabs.map((tab, index) => (
          <button
            key={tab.id}
            type="button"
            aria-current={tab.id === selected ? 'page' : undefined}
            // Starts loading at the beginning of a tap, which is long enough to have the view ready
            // at its end.
            onPointerDown={() => unawaited(preload(tab), `loading ${tab.title}`)}
            onClick={() => tap(tab, index)}
          >
            {tab.id === selected ? (
              <PlumoAnimatedImage src={tab.active} still={tab.icon} size={24} />
            ) : (
              <img src={tab.icon} alt="" width="24" height="24" />
            )}
            {tab.title}
          </button>
        ))}
      </nav>
      <LazyView load={loadTemplateBackground} />
    </div>
  )
}

/**
 * Holds the place of one tab: empty until the tab is first selected, and afterwards hidden or
 * shown but not taken down.
 */
function TabView({ tab, isSelected }: { tab: Tab; isSelected: boolean }) {
  const [isMade, setMade] = useState(isSelected)
  // Setting state during the render makes React repeat it at once, before anything is drawn, so
  // the new tab does not appear empty for a frame. The check of `isMade` keeps this from looping,
  // and nothing sets it back to false.
  if (isSelected && !isMade) setMade(true)
  // Must stay below the hooks, which React needs to run in the same order in each render.
  if (!isMade) return null

  const { load, monitoredAs, pageName, recordShow } = tab
  const page = <LazyView load={load} />
  // `hidden` keeps the elements and their state, so a tab comes back as it was left. `PageTab` is
  // told separately whether it is selected.
  return (
    <div className={styles.view} hidden={!isSelected}>
      <PageTab isSelected={isSelected}>
        <ErrorBoundary>
          <LoggerPageObserver pageName={pageName} onPageShow={() => recordShow(true)}>
            {monitoredAs ? <BQPage name={monitoredAs}>{page}</BQPage> : page}
          </LoggerPageObserver>
        </ErrorBoundary>
      </PageTab>
    </div>
  )
}
