/** Plays the current video of a list of the user's own videos. */

import type { OwnVideoPageProps } from '#app/pages/video_player/video_full_screen_play_wrapper.tsx'
import { SingleVideoFullScreen } from '#app/service/video_player/single_video_full_screen.tsx'

export default function SingleVideoFullScreenWrapper(props: OwnVideoPageProps) {
  const source = props.videoDetailInterface
  const place =
    source && source.currentIndex in source.content.value.items ? source.currentIndex : 0
  return <SingleVideoFullScreen {...props} place={place} />
}
