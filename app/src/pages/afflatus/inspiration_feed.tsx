/** A scrollable feed of ads in two columns. Each card has the aspect ratio of its film. */

import { type ReactNode, useCallback, useEffect, useRef } from 'react'
import type { VideoListBloc } from '#app/blocs/video_list_bloc.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerElementObserver } from '#app/logger/logger_element_observer.tsx'
import * as LoggerParams from '#app/logger/logger_params.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import styles from '#app/pages/afflatus/inspiration_feed.module.css'
import { goVideoListPage } from '#app/routers/navigator_util.ts'
import { PagedListView } from '#app/widgets/paged_list_view.tsx'
import { WaterfallSkeleton } from '#app/widgets/skeleton/waterfall_skeleton.tsx'
import { TileCard } from '#app/widgets/tile_card.tsx'

/**
 * The search result page sets the feed, the keyword and the empty page. It leaves the two switches
 * off, so its cards have no observer and its list no refreshing.
 */
interface InspirationFeedProps {
  feed: VideoListBloc
  /** The searched words. */
  keyword?: string
  /** Whether shows and taps of the cards are recorded. */
  isRecorded?: boolean
  canRefresh?: boolean
  /** Replaces the standard empty page. */
  empty?: ReactNode
}

export function InspirationFeed({
  feed,
  keyword = '',
  isRecorded = false,
  canRefresh = false,
  empty,
}: InspirationFeedProps) {
  const scroller = useRef<HTMLDivElement>(null)
  useEffect(() => {
    // A feed with other filters is a new one, to be read from its beginning.
    const toTop = () => scroller.current?.scrollTo({ top: 0 })
    // A feed may have no filter bar. Then there is nothing to subscribe to, and the cleanup has
    // nothing to end.
    const confirmations = feed.filterBar?.confirmations.subscribe(toTop)
    return () => confirmations?.unsubscribe()
  }, [feed])
  // Made anew when the feed, the keyword or the recording changes, since the tap handler inside
  // holds all three. With a dependency left out, a tap could open an old feed or record old words.
  const card = useCallback(
    (video: VideoInfo, index: number) => {
      const open = () => {
        // The searched words go into the facts of the tap; outside a search they are ''.
        const otherInfo = { keyword_name: keyword, subsearch_cond: '' }
        const facts = LoggerParams.getParams({ model: video, otherInfo, index })
        // Recorded for each tap, whatever isRecorded says. The switch adds the second record,
        // which is the card's own, and the observer around the tile.
        Logger.addClickEventLog(LogConstant.kActionOpus, facts)
        if (isRecorded) {
          const params = { index, opusid: facts }
          Logger.addClickEventLog(LogConstant.kActionClickAfflatusADCard, params)
        }
        // The opened page gets the feed without an index, so the tapped place has to be in the
        // feed before the call.
        feed.currentIndex = index
        goVideoListPage(feed, LogConstant.toviHotDetailPage)
      }
      const tile = (
        <button type="button" className={styles.card} onClick={open}>
          <TileCard video={video} />
        </button>
      )
      // Without recording the bare button is the card, and its shows are not observed.
      if (!isRecorded) return tile
      return (
        <LoggerElementObserver
          element={LogConstant.kActionClickAfflatusADCard}
          storageKey={`AfflatusPageCard${video.photoId}&${index}`}
          params={LoggerParams.getParams({ model: video, index })}
        >
          {tile}
        </LoggerElementObserver>
      )
    },
    [feed, keyword, isRecorded],
  )
  // This element is the one that toTop scrolls, so the list has to scroll in it and not in an
  // inner one.
  return (
    <div ref={scroller} className={styles.scroller}>
      <PagedListView
        list={feed}
        columns={2}
        columnGap={2}
        canRefresh={canRefresh}
        noMoreText="没有更多了哦"
        loading={<WaterfallSkeleton />}
        empty={empty}
      >
        {card}
      </PagedListView>
    </div>
  )
}
