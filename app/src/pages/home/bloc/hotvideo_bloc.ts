/** The platform's most popular videos, by plays, comments or likes. */

import { PagedList } from '#app/blocs/paged_list.ts'
import type { LikeModel, VideoInfo } from '#app/model/video_info.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import type { OnCopy } from '#app/service/network/server_call.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export type Ranking = Exclude<LikeModel, 'nothing'>

const sortTypes: Readonly<Record<Ranking, number>> = { hot: 1, like: 2, comment: 3 }

export class HotVideoBloc extends PagedList<VideoInfo> {
  /** The instance for the page of popular videos, which is never disposed. */
  static readonly instance = new HotVideoBloc()

  /** The video that the full-screen player opens with, and then the one that it shows. */
  currentIndex = 0
  private ranking: Ranking = 'hot'

  override getNewData(ranking = this.ranking): Promise<void> {
    if (ranking !== this.ranking) this.outdate()
    this.ranking = ranking
    return super.getNewData()
  }

  updateCurrentPlayIndex(index: number): void {
    this.currentIndex = index
    if (index >= this.items.length - 2) unawaited(this.getMoreData(), 'loading more videos')
  }

  protected override requestPage(pageNum: number, onCopy?: OnCopy<readonly VideoInfo[]>) {
    const sortType = sortTypes[this.ranking]
    return HttpService.requestHotVideoData({ pageNum, pageSize: 20, sortType, onCopy })
  }
}
