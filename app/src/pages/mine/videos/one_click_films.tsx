/** The tab with one-click films; a card before them counts those that are still being rendered. */

import { PMLoadingWidget } from '#app/components/standard/standard_loading_widget.tsx'
import { showQToast } from '#app/components/standard/standard_toast_widget.tsx'
import { readVideoInfo, type VideoInfo } from '#app/model/video_info.ts'
import type { MineMicroVideoBloc } from '#app/pages/mine/bloc/mine_micro_video_bloc.ts'
import { MineList } from '#app/pages/mine/videos/mine_list.tsx'
import styles from '#app/pages/mine/videos/own_videos.module.css'
import { OwnVideoCard } from '#app/pages/mine/videos/own_videos.tsx'
import { useNotifier } from '#toolkit/notifier.ts'

/**
 * Holds the place of the rendering card among the films. It is recognised by identity, not by its
 * content, so it must stay this one object and must not be copied on its way through the list.
 */
const renderingFilms = readVideoInfo({})

interface OneClickFilmsProps {
  list: MineMicroVideoBloc
  tab: number
  title: string
}

/**
 * The extra card exists only while `pollingSize` is not zero. It also shifts the films in the
 * records: with it, the first film of the list is logged with index 1, without it with index 0.
 */
export function OneClickFilms({ list, tab, title }: OneClickFilmsProps) {
  const pollingSize = useNotifier(list.pollingSize)
  const card = (video: VideoInfo) =>
    video === renderingFilms ? (
      <RenderingCard list={list} />
    ) : (
      <OwnVideoCard video={video} list={list} title={title} cardsBefore={pollingSize ? 1 : 0} />
    )
  return (
    <MineList list={list} tab={tab} firstCard={pollingSize ? renderingFilms : undefined}>
      {card}
    </MineList>
  )
}

/**
 * Subscribes to the count itself, because its item is the same object for every count and so
 * cannot show that the number has changed.
 */
function RenderingCard({ list }: { list: MineMicroVideoBloc }) {
  const pollingSize = useNotifier(list.pollingSize)
  return (
    <button
      type="button"
      className={styles.rendering}
      onClick={() => showQToast('视频在努力渲染中')}
    >
      <PMLoadingWidget color="#fff" size={16} />
      {pollingSize}个视频渲染中...
    </button>
  )
}
