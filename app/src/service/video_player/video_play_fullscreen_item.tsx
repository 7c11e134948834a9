/** One page of the full-screen player: a video with its author and its figures. */

import { useState } from 'react'
import type { LikeModel, VideoInfo } from '#app/model/video_info.ts'
import { FullScreenVideo } from '#app/service/video_player/full_screen_video.tsx'
import styles from '#app/service/video_player/video_play_fullscreen_item.module.css'
import { formatPlayNum } from '#app/utils/string_utils.ts'
import { BQVideoPlayerUIController } from '#packages/bq_video_player_ui/index.ts'
import { VyImage } from '#packages/plumo_image/index.ts'

interface VideoPlayFullScreenItemProps {
  video: VideoInfo
  /** The place in the list. */
  place: number
  /** Whether the page is in view, so that its video plays. */
  isCurrent: boolean
}

export function VideoPlayFullScreenItem({ video, place, isCurrent }: VideoPlayFullScreenItemProps) {
  // The initializer runs once per mounted page, so that later renders keep the same controller.
  // Built in the render itself, it would be replaced whenever `isCurrent` or the video changes.
  const [controller] = useState(
    () => new BQVideoPlayerUIController({ needPrepareVideo: true, loop: true }),
  )
  return (
    <FullScreenVideo controller={controller} video={video} place={place} isViewed={isCurrent}>
      <div className={styles.information}>
        <div className={styles.author}>
          {video.headUrl ? <VyImage src={video.headUrl} /> : <span className={styles.nobody} />}
          <span className={styles.name}>{video.nickName}</span>
          <Count video={video} />
        </div>
        {video.caption && <p>{video.caption}</p>}
      </div>
    </FullScreenVideo>
  )
}

/**
 * The figure that can stand beside the author's name, by like model. The type demands an entry for
 * each model but 'nothing', so a new model does not compile until it has its name, icon and figure
 * here.
 */
const counts: Readonly<
  Record<
    Exclude<LikeModel, 'nothing'>,
    { name: string; icon: string; of(video: VideoInfo): number | null }
  >
> = {
  comment: { name: '评论', icon: 'comment_white30px_normal', of: (video) => video.commentTimes },
  like: { name: '点赞', icon: 'fanshot_white30px_normal', of: (video) => video.likeTimes },
  hot: { name: '播放', icon: 'fanshot_white_30px_normal', of: (video) => video.playingTimes },
}

function Count({ video }: { video: VideoInfo }) {
  // Has to come before the lookup, since `counts` has no entry for 'nothing'.
  if (video.likeModel === 'nothing') return null
  const { name, icon, of } = counts[video.likeModel]
  // An unknown figure is treated like zero, and both are shown as 'NA'; a figure of 1 or more goes
  // through formatPlayNum.
  const count = of(video) ?? 0
  return (
    <span className={styles.count}>
      <img src={`assets/images/${icon}@3x.png`} alt={name} />
      {count > 0 ? formatPlayNum(count) : 'NA'}
    </span>
  )
}
