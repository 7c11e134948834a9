/**
 * All videos of a list, one below the other: a swipe leads to the next one. The video in view
 * plays, and only it and its neighbours have players.
 */

import {
  type KeyboardEvent,
  useEffect,
  useEffectEvent,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import type { VideoInfo } from '#app/model/video_info.ts'
import { playerIdAt } from '#app/service/video_player/film_of.ts'
import type { VideoDetailInterface } from '#app/service/video_player/interface/video_detail_interface.ts'
import { turnPages } from '#app/service/video_player/turn_pages.ts'
import { useWatchedVideos } from '#app/service/video_player/use_watched_videos.ts'
import { VideoPlayFullScreenItem } from '#app/service/video_player/video_play_fullscreen_item.tsx'
import styles from '#app/service/video_player/video_play_list.module.css'
import { LoadingView } from '#app/widgets/view_state_widget.tsx'
import {
  VideoPlayerManager,
  VideoPlayerManagerController,
} from '#packages/bq_video_player_ui/index.ts'
import { connectionChanges } from '#platform/connectivity.ts'
import { useNotifier } from '#toolkit/notifier.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** Preloaded pages without a player on either side, so that the next swipe finds its snap position. */
const emptyPages = 4

interface VideoPlayListProps {
  source: VideoDetailInterface
  /** What the list held when the player was opened; it may have changed since. */
  opened: readonly VideoInfo[]
}

export function VideoPlayList({ source, opened }: VideoPlayListProps) {
  const pager = useRef<HTMLDivElement>(null)
  const { items } = useNotifier(source.content)
  const videos = useWatchedVideos(opened, items)
  const [players] = useState(() => new VideoPlayerManagerController({ closesLeft: true }))
  const [current, setCurrent] = useState(() =>
    source.currentIndex in opened ? source.currentIndex : 0,
  )
  const video = videos[current]
  const playerId = video?.mvUrl ? playerIdAt(current, video) : undefined
  const [isAsking, setIsAsking] = useState(false)

  const showCurrent = useEffectEvent((view: HTMLElement) => {
    view.scrollTop = current * view.clientHeight
  })
  const askForMore = useEffectEvent(async () => {
    if (isAsking) return
    setIsAsking(true)
    await source.getMoreData()
    setIsAsking(false)
    const { failure, noMore } = source.content.value
    if (!pager.current) return
    if (failure) showQToast(failure.message)
    else if (noMore) showQToast('没有更多了哦')
  })
  useLayoutEffect(() => {
    const { current: view } = pager
    if (!view) return
    showCurrent(view)
    // The phone may have been turned, which changes the height of the pages.
    const resized = new ResizeObserver(() => showCurrent(view))
    resized.observe(view)
    const stopTurning = turnPages(view, () => unawaited(askForMore(), 'loading more videos'))
    return () => {
      resized.disconnect()
      stopTurning()
    }
  }, [])

  // Moves the focus away from the page before.
  // biome-ignore lint/correctness/useExhaustiveDependencies: with every page that comes into view
  useLayoutEffect(() => pager.current?.focus({ preventScroll: true }), [current])

  /** A list that was replaced brings videos that are known here first, and has to go on. */
  const missing = videos.length - items.length
  // biome-ignore lint/correctness/useExhaustiveDependencies: with every change of "missing", too
  useEffect(() => {
    source.updateCurrentPlayIndex(current)
    // Gives the list another chance to load what has failed without a network.
    const network = connectionChanges.subscribe((connection) => {
      if (connection !== 'none') source.updateCurrentPlayIndex(current)
    })
    return () => network.unsubscribe()
  }, [source, current, missing])

  const played = useRef(playerId)
  useEffect(() => {
    if (played.current !== undefined && played.current !== playerId) {
      players.stopIfPlayerExist(played.current)
    }
    played.current = playerId
    if (playerId) players.playIfPlayerExist(playerId, { playFromStart: true, loop: true })
  }, [players, playerId])

  /** The current page is the one that has come to rest, or nearly so. */
  const onScroll = () => {
    if (!pager.current?.clientHeight) return
    const place = pager.current.scrollTop / pager.current.clientHeight
    const index = place > current ? Math.floor(place + 0.01) : Math.floor(place + 0.99)
    if (index !== current && index in videos) setCurrent(index)
  }

  /** Plays or pauses with the space bar, which would otherwise scroll to the next video. */
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key !== ' ' || event.target !== event.currentTarget || !playerId) return
    event.preventDefault()
    players.playOrPauseIfPlayerExist(playerId)
  }

  const first = Math.max(0, current - emptyPages)
  return (
    <VideoPlayerManager controller={players}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: it has the focus for the video in view */}
      <div
        ref={pager}
        className={styles.pager}
        tabIndex={-1}
        onScroll={onScroll}
        onKeyDown={onKeyDown}
      >
        <div className={styles.length} style={{ height: `${videos.length * 100}%` }} />
        <PassedPages count={first} />
        {videos.slice(first, current + emptyPages + 1).map((item, offset) => {
          const index = first + offset
          return (
            <div key={index} className={styles.page} inert={index !== current}>
              {Math.abs(index - current) <= 1 && (
                <VideoPlayFullScreenItem video={item} place={index} isCurrent={index === current} />
              )}
              {isAsking && index === current && (
                <div className={styles.loading}>
                  <LoadingView />
                </div>
              )}
            </div>
          )
        })}
      </div>
    </VideoPlayerManager>
  )
}

/**
 * Keeps the places of the pages before: when a snap position goes, Safari snaps to the next page, and so
 * on to the end of the list. React would need memory for each.
 */
function PassedPages({ count }: { readonly count: number }) {
  const pages = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const page = Object.assign(document.createElement('div'), { className: styles.page })
    pages.current?.replaceChildren(...Array.from({ length: count }, () => page.cloneNode()))
  }, [count])
  return <div ref={pages} className={styles.passed} />
}
