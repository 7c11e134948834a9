/** The platform's most popular videos, by plays, comments or likes. */

import { PagedList } from '#app/blocs/paged_list.ts'
import type { LikeModel, VideoInfo } from '#app/model/video_info.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export type Ranking = Exclude<LikeModel, 'nothing'>

const sortTypes: Readonly<Record<Ranking, number>> = { hot: 1, like: 2, comment: 3 }

export class HotVideoBloc extends PagedList<VideoInfo> {
  /** The video that the full-screen player opens with, and then the one that it shows. */
  currentIndex = 0
  private ranking: Ranking = 'hot'

  override getNewData(ranking = this.ranking): Promise<void> {
    this.ranking = ranking
    return super.getNewData()
  }

  updateCurrentPlayIndex(index: number): void {
    this.currentIndex = index
    if (index >= this.items.value.length - 2) unawaited(this.getMoreData(), 'loading more videos')
  }

  /** Empty also where none has come, so that no other ranking stays on the screen. */
  protected override async requestPage(pageNum: number): Promise<readonly VideoInfo[]> {
    const sortType = sortTypes[this.ranking]
    const videos = await HttpService.requestHotVideoData({ pageNum, pageSize: 20, sortType })
    return videos instanceof Error ? [] : videos
  }
}
