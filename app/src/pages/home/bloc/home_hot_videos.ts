/** The hot videos of the home tab, as a list that the full-screen player can extend. */

import { PagedList } from '#app/blocs/paged_list.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import type { VideoDetailInterface } from '#app/service/video_player/interface/video_detail_interface.ts'
import { unawaited } from '#toolkit/unawaited.ts'

export class HomeHotVideos extends PagedList<VideoInfo> implements VideoDetailInterface {
  private readonly pageSize: number

  /** The section is the first page of the list, and sets the page size. */
  constructor(
    section: readonly VideoInfo[],
    public currentIndex: number,
  ) {
    super()
    this.pageSize = section.length
    this.restart(section)
  }

  updateCurrentPlayIndex(index: number): void {
    this.currentIndex = index
    if (index >= this.items.length - 2) unawaited(this.getMoreData(), 'loading more videos')
  }

  /** The first page is the section itself. */
  protected override pageToLoad(): number {
    return Math.max(2, super.pageToLoad())
  }

  protected override requestPage(pageNum: number) {
    return HttpService.requestHotVideoData({ pageNum, pageSize: this.pageSize, sortType: 1 })
  }
}
