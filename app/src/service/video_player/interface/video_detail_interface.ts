/** The interface between a list of videos and the full-screen player, which pages through them. */

import type { ListContent } from '#app/blocs/paged_list.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import type { Notifier } from '#toolkit/notifier.ts'

export interface VideoDetailInterface {
  /** All loaded videos of the list. */
  readonly content: Notifier<ListContent<VideoInfo>>
  /** The video that the player opens with. */
  readonly currentIndex: number
  /**
   * Called for every video that comes into view, so that the list can load more near its end. The
   * index is that of the player, which keeps its videos when the list is refreshed.
   */
  updateCurrentPlayIndex(index: number): void
  /** Loads more. Resolves when the next videos have come or failed. */
  getMoreData(): Promise<void>
  /** Removes a video. Only lists of the user's own videos have this. */
  deleteVideo?(video: VideoInfo): void
}
