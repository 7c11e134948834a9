/** The inspiration tab: good ads, cases, the college and popular videos. */

import { useEffect } from 'react'
import { sort, video } from '#app/blocs/inspiration_feeds.ts'
import { inspirationTab, inspirationTabReopened } from '#app/blocs/inspiration_tab.ts'
import { PMTabBarController } from '#app/components/standard/standard_tabbar_widget.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import styles from '#app/pages/afflatus/afflatus_page.module.css'
import { addPageLogger } from '#app/pages/afflatus/afflatus_page_shows.ts'
import { CaseList } from '#app/pages/afflatus/case_list.tsx'
import { HotVideoPage } from '#app/pages/afflatus/hot_video_page.tsx'
import { InspirationFeed } from '#app/pages/afflatus/inspiration_feed.tsx'
import { SortTab } from '#app/pages/afflatus/widget/sort_tab.tsx'
import { TipsBubble } from '#app/pages/afflatus/widget/tips_bubble.tsx'
import { CollegePage } from '#app/pages/college/college_page.tsx'
import { appNavigator } from '#app/routers/app_navigator.ts'
import { BQPage } from '#packages/bq_page/index.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * The position counts: `pages` below follows the same order, and index 0 must stay the good ads,
 * because the tab callback tests for it.
 */
const tabs = [
  { title: '优质广告', name: 'afflatus_ad', action: LogConstant.kActionClickAfflatusADTag },
  { title: '精选案例', name: 'afflatus_case', action: LogConstant.kActionClickAfflatusCaseTag },
  { title: '学院课程', name: 'college', action: LogConstant.kPageCreativeContent },
  { title: '青禾热门', name: 'afflatus_hot', action: LogConstant.kActionClickAfflatusToviHotTag },
]

export default function AfflatusPage() {
  useEffect(() => {
    // Covers the case where the whole inspiration tab is shown again without a change of the inner
    // tab, which the callback below would not report. Unsubscribing keeps a remounted page from
    // recording each show twice.
    const shows = inspirationTabReopened.subscribe(() => addPageLogger(false))
    return () => shows.unsubscribe()
  }, [])
  // Matched to `tabs` by index, so a new tab needs an entry at the same place in both lists;
  // without one its `BQPage` would be empty.
  const pages = [
    <GoodAds key="ads" />,
    <div key="cases" className={styles.scroller}>
      <CaseList />
    </div>,
    <div key="college" className={styles.scroller}>
      <CollegePage />
    </div>,
    <HotVideoPage key="hot" />,
  ]
  return (
    <div className={styles.page}>
      <PMTabBarController
        tabTitleList={tabs.map(({ title }) => title)}
        pageList={tabs.map(({ name }, tab) => (
          <BQPage key={name} name={name}>
            {pages[tab]}
          </BQPage>
        ))}
        colorStyle="White"
        showBottomLine
        barEnd={<TipsBubble text="仅做创意参考" />}
        tabController={inspirationTab}
        tabClickCallBack={(tab) => Logger.addClickEventLog(tabs[tab]?.action ?? '')}
        callBack={(isChanging, tab) => {
          // The sort panel belongs to the first tab alone. On a move from tab 0 to tab 2 it closes
          // at the first call that names 2, even while the change is running, whereas the page
          // show waits until `isChanging` is false.
          if (tab !== 0) sort.closeTab()
          if (!isChanging) addPageLogger(false)
        }}
      />
    </div>
  )
}

/**
 * The sort bar and the feed get their state from `inspiration_feeds.ts`; nothing is passed between
 * them here.
 */
function GoodAds() {
  useEffect(() => {
    // `video` outlives this component, so a remount shows the ads already loaded instead of
    // fetching them again. If the list is still empty, after a failed load for instance, the next
    // mount tries once more.
    if (!video.content.value.items.length) unawaited(video.getNewData(), 'loading the good ads')
  }, [])
  const search = () =>
    unawaited(appNavigator.pushNamed('plumo://dock/afflatusSearch'), 'opening the search')
  return (
    <div className={styles.ads}>
      <SortTab bloc={sort} onSearch={search} />
      <InspirationFeed feed={video} isRecorded canRefresh />
    </div>
  )
}
