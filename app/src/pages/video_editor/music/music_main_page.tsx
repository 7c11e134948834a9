/**
 * The music library of the editor: cards of categories, a tab of all songs, and one of used songs.
 */

import { useState } from 'react'
import { useLeavePage } from '#app/components/standard/leave_page.ts'
import { QTabBar } from '#app/components/standard/qtab_bar.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import { EditorMusicBloc } from '#app/pages/video_editor/music/editor_music_bloc.ts'
import styles from '#app/pages/video_editor/music/music_main_page.module.css'
import { useMusicPreview } from '#app/pages/video_editor/music/music_preview.ts'
import { MusicFreeTab } from '#app/pages/video_editor/music/tab/music_free_tab.tsx'
import { MusicUsedTab } from '#app/pages/video_editor/music/tab/music_used_tab.tsx'
import { MusicTitleBar } from '#app/pages/video_editor/music/widget/music_title_bar.tsx'
import { TopAppBarDivider } from '#app/pages/video_editor/music/widget/top_app_bar_divider.tsx'
import { TopBannerWidget } from '#app/pages/video_editor/music/widget/top_banner_widget.tsx'
import { useDarkTop } from '#toolkit/dark_top.ts'
import { PageScroll, PageScroller } from '#toolkit/page_scroller.tsx'

/**
 * The order must match the children of the PageScroller below: index 0 is the tab with all songs,
 * index 1 the one with used songs.
 */
const titles = ['全部', '用过'] as const

export default function MusicMainPage() {
  // Made without a category id, unlike the bloc of the category page. It is held by the page and
  // handed to the first tab, so its contents do not depend on that tab staying mounted.
  const [bloc] = useState(() => new EditorMusicBloc())
  // Joins two components that do not know each other: the PageScroller is given it as its scroll,
  // and the divider in the title bar listens to it to show its line.
  const [scroll] = useState(() => new PageScroll())
  // The single source for the selected tab. The tab bar, the PageScroller and the button of the
  // empty used list all set it, and the bar and the scroller both get it back, which keeps them in
  // step.
  const [tab, setTab] = useState(0)
  useDarkTop()
  // One player for both tabs, so a song started in one tab ends the song of the other. A player
  // for each tab could let two songs sound at once.
  const preview = useMusicPreview()
  // The record of the click is written in this callback, so it belongs to leaving through this
  // handler and not to the page's unmounting.
  const close = useLeavePage(() => {
    Logger.addClickEventLog(LogConstant.kActionClickVideoEditMusicSkuClose)
    return true
  })
  return (
    <LoggerPageObserver pageName={LogConstant.kPageProductVideoEditMusicSku}>
      <div className={styles.page} data-color-style="Black">
        <MusicTitleBar title="音乐库" onClose={close}>
          <TopAppBarDivider scroll={scroll} />
        </MusicTitleBar>
        <div className={styles.content}>
          <PageScroller
            scroll={scroll}
            bar={
              <div className={styles.header}>
                <TopBannerWidget />
                <QTabBar
                  className={styles.tabs}
                  titles={titles}
                  index={tab}
                  onTap={setTab}
                  isScrollable
                  colorStyle="Black"
                  indicatorWidth={20}
                  indicatorHeight={2}
                />
              </div>
            }
            barFloats
            tab={tab}
            onTab={setTab}
          >
            <MusicFreeTab bloc={bloc} preview={preview} />
            <MusicUsedTab preview={preview} onChoose={() => setTab(0)} />
          </PageScroller>
        </div>
      </div>
    </LoggerPageObserver>
  )
}
