/** Plays all videos of a list, starting with its current one. */

import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import type { VideoDetailInterface } from '#app/service/video_player/interface/video_detail_interface.ts'
import { NoVideo } from '#app/service/video_player/no_video.tsx'
import { useOfflineToast } from '#app/service/video_player/use_offline_toast.ts'
import { VideoPlayList } from '#app/service/video_player/video_play_list.tsx'

interface VideoFullScreenPlayProps {
  videoDetailInterface?: VideoDetailInterface
  pageName?: string
}

export default function VideoFullScreenPlay({
  videoDetailInterface: source,
  pageName,
}: VideoFullScreenPlayProps) {
  useOfflineToast()
  return (
    <LoggerPageObserver pageName={pageName}>
      {source?.content.value.items.length ? <VideoPlayList source={source} /> : <NoVideo />}
    </LoggerPageObserver>
  )
}
