/** The most popular videos of the platform, in three rankings. */

import { useCallback, useEffect, useRef, useState } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerElementObserver } from '#app/logger/logger_element_observer.tsx'
import * as LoggerParams from '#app/logger/logger_params.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import { afflatusPage } from '#app/pages/afflatus/afflatus_page_shows.ts'
import styles from '#app/pages/afflatus/hot_video_page.module.css'
import { HotVideoBloc, type Ranking } from '#app/pages/home/bloc/hotvideo_bloc.ts'
import { goVideoListPage } from '#app/routers/navigator_util.ts'
import { PagedListView } from '#app/widgets/paged_list_view.tsx'
import { WaterfallSkeleton } from '#app/widgets/skeleton/waterfall_skeleton.tsx'
import { TileCard } from '#app/widgets/tile_card.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

/**
 * The order matters beyond this page: the index of a ranking goes to afflatusPage, and
 * addPageLogger looks up its title in a list of its own. Both lists must keep the same order, as
 * with '评论榜' at 1 in each.
 */
const rankings: readonly { ranking: Ranking; title: string }[] = [
  { ranking: 'hot', title: '热度榜' },
  { ranking: 'comment', title: '评论榜' },
  { ranking: 'like', title: '点赞榜' },
]

/**
 * One instance for the whole module, shared by the page, its cards and the page that a card opens.
 */
const videos = HotVideoBloc.instance

export function HotVideoPage() {
  const [selected, setSelected] = useState<Ranking>('hot')
  // Loads the ranking that is selected at first, so the pressed button and the list agree after
  // each mount.
  useEffect(() => unawaited(videos.getNewData('hot'), 'loading the popular videos'), [])

  const scroller = useRef<HTMLDivElement>(null)
  // The rankings share one bloc and one scroller, so the list is loaded anew and put back to its
  // top. A tap on the ranking that is already selected does the same.
  const select = (ranking: Ranking, index: number, tag: string) => {
    unawaited(videos.getNewData(ranking), 'loading a ranking')
    scroller.current?.scrollTo({ top: 0 })
    setSelected(ranking)
    // Read by addPageLogger when it records a show of this tab.
    afflatusPage.rankingIndex = index
    Logger.addClickEventLog(LogConstant.kActionClickAfflatusToviHotButton, { tag })
  }
  // Stays the same function over renders, so selecting a ranking does not hand PagedListView a new
  // one. It needs no dependencies, as it uses its arguments and nothing of the component.
  const card = useCallback(
    (video: VideoInfo, index: number) => <HotVideoCard video={video} index={index} />,
    [],
  )
  return (
    <div className={styles.page}>
      <div className={styles.rankings}>
        {rankings.map(({ ranking, title }, index) => (
          <button
            key={ranking}
            type="button"
            aria-pressed={ranking === selected}
            onClick={() => select(ranking, index, title)}
          >
            {title}
          </button>
        ))}
      </div>
      <div ref={scroller} className={styles.scroller}>
        <PagedListView
          list={videos}
          columns={2}
          columnGap={5}
          canRefresh
          enableInfiniteLoad
          loading={<WaterfallSkeleton />}
        >
          {card}
        </PagedListView>
      </div>
    </div>
  )
}

function HotVideoCard({ video, index }: { video: VideoInfo; index: number }) {
  const facts = LoggerParams.getParams({ index, model: video })
  // The tap is recorded twice, once with the bare facts and once for this card, with the facts
  // nested under opusid.
  const open = () => {
    Logger.addClickEventLog(LogConstant.kActionOpus, facts)
    const params = { index, opusid: facts }
    Logger.addClickEventLog(LogConstant.kActionClickAfflatusToviHotCard, params)
    // Must be set before the page opens: goVideoListPage gets the bloc but no index, so this is
    // how the tapped place is handed over.
    videos.currentIndex = index
    goVideoListPage(videos, LogConstant.toviHotDetailPage)
  }
  return (
    <LoggerElementObserver
      element={LogConstant.kActionClickAfflatusToviHotCard}
      storageKey={`HotVideoPageCard${video.photoId}&${index}`}
      params={facts}
    >
      <button type="button" className={styles.card} onClick={open}>
        <TileCard video={video} count={video.playingTimes} />
      </button>
    </LoggerElementObserver>
  )
}
