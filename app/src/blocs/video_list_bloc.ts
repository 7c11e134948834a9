/** A feed of ads: on the inspiration page, in its search results or on the home tab. */

import { PagedList } from '#app/blocs/paged_list.ts'
import type { SortTabBloc } from '#app/blocs/sort_tab_bloc.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import type { VideoInfo } from '#app/model/video_info.ts'
import * as HttpService from '#app/service/network/http_service.ts'
import type { OnCopy } from '#app/service/network/server_call.ts'
import { unawaited } from '#toolkit/unawaited.ts'

/** The order in which the home tab shows its ads. */
const homeOrder = {
  firstIndustryId: '0',
  secondIndustryId: '0',
  inspiredSortTypeId: '2',
  platformSourceId: '0',
  formatId: '0',
}

export class VideoListBloc extends PagedList<VideoInfo> {
  /** The video that the full-screen player opens with, and then the one that it shows. */
  currentIndex = 0
  private keyword = ''

  /** Without a filter bar, it is the feed of the home tab. */
  constructor(readonly filterBar?: SortTabBloc) {
    super()
    filterBar?.confirmations.subscribe(() => {
      this.restart()
      unawaited(this.getNewData(), 'loading the filtered feed')
    })
  }

  override getNewData(keyword = this.keyword): Promise<void> {
    if (keyword !== this.keyword) this.outdate()
    this.keyword = keyword
    return super.getNewData()
  }

  updateCurrentPlayIndex(index: number): void {
    this.currentIndex = index
    if (index >= this.items.length - 1) unawaited(this.getMoreData(), 'loading more ads')
  }

  protected override requestPage(page: number, onCopy?: OnCopy<readonly VideoInfo[]>) {
    const { keyword, filterBar } = this
    if (!filterBar) {
      return HttpService.requestAfflatusData(page, { queryCond: keyword, ...homeOrder }, onCopy)
    }
    const { firstIndustry, secondIndustry, sortOrder, videoSource, videoFormat } =
      filterBar.state.value.applied
    if (page === 1) {
      const params = {
        投放一级行业: firstIndustry.name,
        投放二级行业: secondIndustry.name,
        推荐排序: sortOrder.name,
        视频来源: videoSource.name,
        视频版式: videoFormat.name,
        keyword_name: keyword,
      }
      Logger.addElementShowEventLog(LogConstant.kElementGoodAD, { ignoreStorageKey: true, params })
    }
    const conditions = {
      queryCond: keyword,
      firstIndustryId: String(firstIndustry.id),
      secondIndustryId: String(secondIndustry.id),
      inspiredSortTypeId: String(sortOrder.id),
      platformSourceId: String(videoSource.id),
      formatId: String(videoFormat.id),
    }
    return HttpService.requestAfflatusData(page, conditions, onCopy)
  }
}
