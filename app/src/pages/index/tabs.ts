/** The pages behind the tabs. */

import { type TabId, tabBarList } from '#app/config/data.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import { recordPageShow } from '#app/logger/page_show.ts'
import { addPageLogger } from '#app/pages/afflatus/afflatus_page_shows.ts'
import type { Load } from '#toolkit/lazy_view.tsx'

interface TabPage {
  readonly load: Load
  /** The page's name in the monitors; undefined if its own tabs are monitored instead. */
  readonly monitoredAs?: string
  /** The page's name in the records. */
  readonly pageName: string
  /** With `current` the record belongs to the same show as the one before. */
  readonly recordShow: (current: boolean) => void
  readonly asksForLogin?: boolean
}

const recordedAs = (pageName: string) => ({
  pageName,
  recordShow: (current: boolean) => recordPageShow(pageName, current),
})

const pages: Readonly<Record<TabId, TabPage>> = {
  home: {
    ...recordedAs(LogConstant.homePage),
    load: () => import('#app/pages/home/home_page.tsx'),
    monitoredAs: 'home',
  },
  inspiration: {
    load: () => import('#app/pages/afflatus/afflatus_page.tsx'),
    pageName: LogConstant.kPageAfflatusAD,
    recordShow: addPageLogger,
  },
  creation: {
    ...recordedAs(LogConstant.kPageProduct),
    load: () => import('#app/pages/creation/creation_tab_page.tsx'),
    monitoredAs: 'creationTab',
  },
  analysis: {
    ...recordedAs(LogConstant.kPageDataAnalyse),
    load: () => import('#app/pages/analyze/analyze_tab_page.tsx'),
    monitoredAs: 'analysisTab',
    asksForLogin: true,
  },
  mine: {
    ...recordedAs(LogConstant.kPageCreativeMy),
    load: () => import('#app/pages/mine/mine_page.tsx'),
  },
}

/** The tabs in the order of the bar. */
export const tabs = tabBarList.map((tab) => ({ ...tab, ...pages[tab.id] }))
export type Tab = (typeof tabs)[number]
