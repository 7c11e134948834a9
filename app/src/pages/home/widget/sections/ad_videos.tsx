/** Good ads. They are the beginning of a feed, which the full-screen player continues. */

import { showInspirationTab } from '#app/blocs/inspiration_tab.ts'
import { VideoListBloc } from '#app/blocs/video_list_bloc.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerElementObserver } from '#app/logger/logger_element_observer.tsx'
import type { VideoInfo } from '#app/model/video_info.ts'
import { CardStrip } from '#app/pages/home/widget/card_strip.tsx'
import { CoverCard } from '#app/pages/home/widget/sections/cover_card.tsx'
import { goVideoListPage } from '#app/routers/navigator_util.ts'
import { drawEach } from '#toolkit/draw_each.tsx'

/**
 * Shows the videos in a strip of cards. Tapping one opens the player with the whole section, not
 * just that video.
 */
export const AdVideos = ({ videos }: { videos: readonly VideoInfo[] }) => (
  <CardStrip onMore={() => showInspirationTab('ads')}>
    {drawEach(videos, (video, index) => {
      // Shared by the observer and the click, so both records describe a card alike. A video
      // without an id is recorded with an empty one.
      const facts = { index, opusid: video.photoId ?? '' }
      const open = () => {
        // Each tap builds a feed of its own, so nothing carries over from an earlier visit to the
        // player.
        const feed = new VideoListBloc()
        feed.restart(videos)
        // The index refers to the list handed over just before: the third card starts the player
        // at 2 among all the videos.
        feed.currentIndex = index
        goVideoListPage(feed, LogConstant.toviHotDetailPage)
        Logger.addClickEventLog(LogConstant.kActionGoodAd, facts)
      }
      return (
        <LoggerElementObserver
          element={LogConstant.kActionGoodAd}
          storageKey={`ad_video_item_${index}`}
          params={facts}
        >
          <CoverCard label={video.caption ?? '广告'} coverUrl={video.coverUrl} onTap={open} />
        </LoggerElementObserver>
      )
    })}
  </CardStrip>
)
