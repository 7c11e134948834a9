/** The Mine tab: the user's profile, films and drafts. */

import { useEffect, useState } from 'react'
import { AuthenticationBloc } from '#app/blocs/authentication_bloc.ts'
import { QTabBar } from '#app/components/standard/qtab_bar.tsx'
import { eventBus } from '#app/events/event_bus_hub.ts'
import { SetMinePageSelectedTabEvent } from '#app/events/set_mine_page_selected_tab_event.ts'
import {
  drafts,
  editorVideos,
  microVideos,
  templateVideos,
} from '#app/pages/mine/bloc/mine_lists.ts'
import styles from '#app/pages/mine/mine_page.module.css'
import { MineTopBar } from '#app/pages/mine/mine_top_bar.tsx'
import { UserProfile } from '#app/pages/mine/user_profile.tsx'
import { Drafts } from '#app/pages/mine/videos/drafts.tsx'
import { OneClickFilms } from '#app/pages/mine/videos/one_click_films.tsx'
import { OwnVideos } from '#app/pages/mine/videos/own_videos.tsx'
import { updateMinePageSelectedIndex } from '#app/redux/actions.ts'
import { useStoreConnection } from '#app/redux/store.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { PageScroll, PageScroller } from '#toolkit/page_scroller.tsx'

/**
 * The position in this list is the tab's index in the store, in the tab props and in the order of
 * the children below. A change of order has to be made in all of them.
 */
const titles = ['视频剪辑', '模板视频', '一键大片', '草稿'] as const
const draftTab = 3

export default function MinePage() {
  // Made once and kept for the life of the page. The header, the scroller and the top bar share
  // it, so they all follow the same scroll position.
  const [scroll] = useState(() => new PageScroll())
  // The selected tab lives in the store and not here, so that code outside the page can switch it
  // too. A tap on the bar and a change reported by the scroller both go through
  // updateMinePageSelectedIndex and come back as this value.
  const tab = useStoreConnection(({ mineTabSelectedIndex }) => mineTabSelectedIndex)
  const { user } = useNotifier(AuthenticationBloc.instance.session)

  // A list that is opened from elsewhere shows its newest film, which is the first.
  useEffect(() => {
    const wishes = eventBus.on(SetMinePageSelectedTabEvent)
    // The event only restarts the scrolling of the tab. It does not select it, which is left to
    // the store.
    const following = wishes.subscribe(({ index }) => scroll.restartTabs(index))
    return () => following.unsubscribe()
  }, [scroll])

  // Without a user the scroller is locked on tabs 0 to 2. Drafts, tab 3, stays unlocked for users
  // who are not logged in.
  return (
    <div className={styles.page}>
      <PageScroller
        scroll={scroll}
        header={<UserProfile scroll={scroll} />}
        bar={
          <div className={styles.bar}>
            <div className={styles.tabs}>
              <QTabBar
                titles={titles}
                index={tab}
                onTap={updateMinePageSelectedIndex}
                showBottomLine
              />
            </div>
          </div>
        }
        tab={tab}
        onTab={updateMinePageSelectedIndex}
        locked={!user && tab !== draftTab}
      >
        <OwnVideos list={editorVideos} tab={0} title={titles[0]} />
        <OwnVideos list={templateVideos} tab={1} title={titles[1]} />
        <OneClickFilms list={microVideos} tab={2} title={titles[2]} />
        <Drafts list={drafts} tab={draftTab} />
      </PageScroller>
      <MineTopBar scroll={scroll} />
    </div>
  )
}
