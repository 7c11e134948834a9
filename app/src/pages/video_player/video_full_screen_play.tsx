/** Plays all videos of a list, starting with its current one. */

import { useState } from 'react'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import type { VideoInfo } from '#app/model/video_info.ts'
import type { VideoDetailInterface } from '#app/service/video_player/interface/video_detail_interface.ts'
import { NoVideo } from '#app/service/video_player/no_video.tsx'
import { useOfflineToast } from '#app/service/video_player/use_offline_toast.ts'
import { VideoPlayList } from '#app/service/video_player/video_play_list.tsx'

interface VideoFullScreenPlayProps {
  videoDetailInterface?: VideoDetailInterface
  /** What the list held when the user chose a video; the page's code may have loaded since. */
  videos?: readonly VideoInfo[]
  pageName?: string
}

export default function VideoFullScreenPlay({
  videoDetailInterface: source,
  videos,
  pageName,
}: VideoFullScreenPlayProps) {
  useOfflineToast()
  const [opened] = useState(() => videos ?? source?.content.value.items ?? [])
  return (
    <LoggerPageObserver pageName={pageName}>
      {source && opened.length > 0 ? (
        <VideoPlayList source={source} opened={opened} />
      ) : (
        <NoVideo />
      )}
    </LoggerPageObserver>
  )
}
