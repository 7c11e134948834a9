/** The platform's most popular videos of the day, two side by side. */

import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerElementObserver } from '#app/logger/logger_element_observer.tsx'
import type { VideoInfo } from '#app/model/video_info.ts'
import { HomeHotVideos } from '#app/pages/home/bloc/home_hot_videos.ts'
import styles from '#app/pages/home/widget/sections/hot_videos.module.css'
import { goVideoListPage } from '#app/routers/navigator_util.ts'
import { FixedHeightTileCard } from '#app/widgets/tile_card.tsx'
import { drawEach } from '#toolkit/draw_each.tsx'

/**
 * Draws the videos as a grid of tiles. Every tile is wrapped in an observer and opens the
 * full-screen list at its own position.
 */
export const HotVideos = ({ videos }: { videos: readonly VideoInfo[] }) => (
  <div className={styles.grid}>
    {drawEach(videos, (video, index) => {
      // The same facts go with the observer and with the click, so the two can be matched by
      // position and id; a missing id becomes an empty string.
      const facts = { index, opusid: video.photoId ?? '' }
      const open = () => {
        Logger.addClickEventLog(LogConstant.kActionToviHot, facts)
        // The list gets all the videos and the tapped position, so the second tile starts at index
        // 1 with the first one still before it.
        goVideoListPage(new HomeHotVideos(videos, index), LogConstant.toviHotDetailPage)
      }
      return (
        <LoggerElementObserver
          element={LogConstant.kActionToviHot}
          storageKey={`hot_video_item_${index}`}
          params={facts}
        >
          <button type="button" className={styles.card} onClick={open}>
            <FixedHeightTileCard video={video} count={video.playingTimes} />
          </button>
        </LoggerElementObserver>
      )
    })}
  </div>
)
