/** Plays one of the user's own videos, by its index in its list. */

import type { VideoInfo } from '#app/model/video_info.ts'
import type { VideoDetailInterface } from '#app/service/video_player/interface/video_detail_interface.ts'
import { SingleVideoFullScreen } from '#app/service/video_player/single_video_full_screen.tsx'

export interface OwnVideoPageProps {
  videoDetailInterface?: VideoDetailInterface
  pageName?: string
  /** The video itself, which may have another place in the list by now. */
  video?: VideoInfo
  index?: number
  tab?: string
}

export default function VideoFullScreenPlayWrapper(props: OwnVideoPageProps) {
  return <SingleVideoFullScreen {...props} place={props.index ?? 0} />
}
