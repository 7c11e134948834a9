/** One of the user's own videos in full screen, with its actions. */

import { useState } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import * as LoggerParams from '#app/logger/logger_params.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import type { VideoDetailInterface } from '#app/service/video_player/interface/video_detail_interface.ts'
import { NoVideo } from '#app/service/video_player/no_video.tsx'
import { useOfflineToast } from '#app/service/video_player/use_offline_toast.ts'
import { VideoPlayFullScreenItemWrapper } from '#app/service/video_player/video_play_fullscreen_item_wrapper.tsx'

interface SingleVideoFullScreenProps {
  videoDetailInterface?: VideoDetailInterface
  video?: VideoInfo
  /** The index of the video in its list, for callers that do not give the video itself. */
  place: number
  pageName?: string
  /** Written into the event records, like the tab. */
  index?: number
  tab?: string
}

export function SingleVideoFullScreen({
  videoDetailInterface: source,
  video: chosen,
  place,
  pageName,
  index = 0,
  tab = '',
}: SingleVideoFullScreenProps) {
  useOfflineToast()
  // Picked once: the list may change while the video is shown.
  const [video] = useState(() => chosen ?? source?.content.value.items[place])

  const deleteVideo = () => {
    const otherInfo = { tab, photo_id: video?.photoId ?? '', index }
    Logger.addClickEventLog(
      LogConstant.kActionClickMyMicroFilmDelete,
      LoggerParams.getParams({ otherInfo }),
    )
    if (video) source?.deleteVideo?.(video)
  }
  return (
    <LoggerPageObserver pageName={pageName}>
      {video?.mvUrl ? (
        <VideoPlayFullScreenItemWrapper video={video} loop onDelete={deleteVideo} />
      ) : (
        <NoVideo />
      )}
    </LoggerPageObserver>
  )
}
