/** What a list offers to the full-screen player, which shows its videos one below the other. */

import type { ListContent } from '#app/blocs/paged_list.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import type { Notifier } from '#toolkit/notifier.ts'

export interface VideoDetailInterface {
  /** All videos of the list; more of them after each load. */
  readonly content: Notifier<ListContent<VideoInfo>>
  /** The video that the player opens with. */
  readonly currentIndex: number
  /** Told of every video that comes into view. The list may load more when its end is near. */
  updateCurrentPlayIndex(index: number): void
  /** Resolves when the next videos have come or failed. */
  getMoreData(): Promise<void>
  /** For lists of the user's own videos. */
  deleteVideo?(video: VideoInfo): void
}
