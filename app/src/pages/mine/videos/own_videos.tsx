/** A tab with films of the user that the server keeps. */

import { useCallback } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import * as LoggerParams from '#app/logger/logger_params.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import type { MineVideoBloc } from '#app/pages/mine/bloc/mine_video_bloc.ts'
import { MineList } from '#app/pages/mine/videos/mine_list.tsx'
import styles from '#app/pages/mine/videos/own_videos.module.css'
import { VideoCard } from '#app/pages/mine/videos/video_card.tsx'
import { useStoreConnection } from '#app/redux/store.ts'
import { goVideoWrapperPage } from '#app/routers/navigator_util.ts'
import { showOwnVideoMenu } from '#app/service/video_player/own_video_menu.ts'
import { imgNoX } from '#app/utils/asset_utils.ts'

interface OwnVideosProps {
  list: MineVideoBloc
  tab: number
  title: string
}

export function OwnVideos({ list, tab, title }: OwnVideosProps) {
  const card = useCallback(
    (video: VideoInfo) => <OwnVideoCard video={video} list={list} title={title} />,
    [list, title],
  )
  return (
    <MineList list={list} tab={tab}>
      {card}
    </MineList>
  )
}

interface OwnVideoCardProps {
  video: VideoInfo
  list: MineVideoBloc
  /** Of the tab, for the records. */
  title: string
}

export function OwnVideoCard({ video, list, title }: OwnVideoCardProps) {
  const place = () => list.content.value.items.indexOf(video)
  const facts = () => ({ tab: title, photo_id: video.photoId ?? '', index: place() })

  const open = () => {
    const index = place()
    list.updateCurrentPlayIndex(index)
    Logger.addClickEventLog(LogConstant.kActionClickCreativeMyVideo, facts())
    goVideoWrapperPage(list, index, LogConstant.kPageMyMicroFilm, title)
  }
  const showMenu = () => {
    Logger.addClickEventLog(LogConstant.kActionClickMyVideoMore, facts())
    showOwnVideoMenu(video, {
      onPublish: () => Logger.addClickEventLog(LogConstant.kActionClickMyVideoShare, facts()),
      onDelete() {
        Logger.addClickEventLog(
          LogConstant.kActionClickCreativeMyDelete,
          LoggerParams.getParams({ otherInfo: facts() }),
        )
        list.deleteVideo(video)
      },
    })
  }

  return (
    <VideoCard
      label={video.nickName ?? title}
      coverUrl={video.coverUrl}
      duration={video.videoDuration}
      onTap={open}
    >
      <Publishing url={video.mvUrl} />
      <button type="button" aria-label="更多操作" className={styles.more} onClick={showMenu}>
        <img src={imgNoX('my_video_list_more_icon')} alt="" width={32} height={32} />
      </button>
    </VideoCard>
  )
}

/** Seen on every card of the video while it is fetched for the app in which it will be published. */
function Publishing({ url }: { url: string | null }) {
  const isPublishing = useStoreConnection(({ downloadVideoUrl }) => downloadVideoUrl === url)
  if (!isPublishing) return null
  return (
    <div className={styles.publishing}>
      <span className={styles.spinner} />
      发布中
    </div>
  )
}
