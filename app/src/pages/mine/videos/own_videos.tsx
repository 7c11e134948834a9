/** A tab with films of the user that are stored on the server. */

import { useCallback } from 'react'
import { underLoadingDialog } from '#app/components/dialog/widget_progress_dialog.tsx'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import * as LoggerParams from '#app/logger/logger_params.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import type { MineVideoBloc } from '#app/pages/mine/bloc/mine_video_bloc.ts'
import { MineList } from '#app/pages/mine/videos/mine_list.tsx'
import styles from '#app/pages/mine/videos/own_videos.module.css'
import { VideoCard } from '#app/pages/mine/videos/video_card.tsx'
import { goVideoWrapperPage } from '#app/routers/navigator_util.ts'
import { showOwnVideoMenu } from '#app/service/video_player/own_video_menu.ts'
import { Publishing } from '#app/service/video_player/publishing.tsx'
import { imgNoX } from '#app/utils/asset_utils.ts'
import { deviceInfo } from '#platform/device_info.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface OwnVideosProps {
  list: MineVideoBloc
  tab: number
  title: string
}

export function OwnVideos({ list, tab, title }: OwnVideosProps) {
  // Stays the same function while the list and the title do, so that a redraw of this tab alone
  // does not hand the list a new way to draw its cards.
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
  /** The title of the tab, for the records. */
  title: string
  /** The number of cards before those of the list. */
  cardsBefore?: number
}

export function OwnVideoCard({ video, list, title, cardsBefore = 0 }: OwnVideoCardProps) {
  // Looked up at each call, because the list can change while the card is on the screen or waits
  // for something. Films are compared by `photoId`, not by object, so a reloaded copy is still
  // found. Gives -1 once the film has left the list.
  const place = () => list.content.value.items.findIndex(({ photoId }) => photoId === video.photoId)
  // A function, so that each record gets the place at that moment. With one card before the list,
  // a film at place 2 is logged with index 3.
  const facts = () => ({ tab: title, photo_id: video.photoId ?? '', index: cardsBefore + place() })

  const open = async () => {
    list.updateCurrentPlayIndex(place())
    Logger.addClickEventLog(LogConstant.kActionClickCreativeMyVideo, facts())
    // Only iOS needs the lookup, and only for a film that has no address yet. All others open at
    // once, without the loading dialog.
    const needsAddress = !video.mvUrl && deviceInfo().platform === 'ios'
    const find = () => list.findAddress(video)
    const film = needsAddress ? await underLoadingDialog(find, '视频加载失败，请重试') : video
    // Asks for the place again, since the list may have been refreshed during the lookup. The
    // place can be -1 by now, so the film itself is passed along, too. Without a film, nothing
    // opens.
    if (film) goVideoWrapperPage(list, place(), LogConstant.kPageMyMicroFilm, title, film)
  }
  const showMenu = () => {
    Logger.addClickEventLog(LogConstant.kActionClickMyVideoMore, facts())
    // The callbacks run later than this tap, so each calls `facts` anew instead of sharing one
    // result.
    showOwnVideoMenu(video, {
      onPublish: () => Logger.addClickEventLog(LogConstant.kActionClickMyVideoShare, facts()),
      onDelete() {
        // Recorded before the deletion: once the film is out of the list, its place would be
        // logged as -1.
        Logger.addClickEventLog(
          LogConstant.kActionClickCreativeMyDelete,
          LoggerParams.getParams({ otherInfo: facts() }),
        )
        list.deleteVideo(video)
      },
    })
  }

  // The label falls back to the tab's title only if `nickName` is null or undefined. The menu
  // button and `Publishing` lie beside the cover button, so a tap on them does not open the film.
  return (
    <VideoCard
      label={video.nickName ?? title}
      coverUrl={video.coverUrl}
      duration={video.videoDuration}
      onTap={() => unawaited(open(), 'opening an own film')}
    >
      <Publishing video={video} />
      <button type="button" aria-label="更多操作" className={styles.more} onClick={showMenu}>
        <img src={imgNoX('my_video_list_more_icon')} alt="" width={32} height={32} />
      </button>
    </VideoCard>
  )
}
