/** Tabs whose taps have names of their own in the statistics, on whatever page they are. */

import type { Params } from '#app/logger/event_record.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import * as LoggerParams from '#app/logger/logger_params.ts'

interface KnownTab {
  readonly index: number
  readonly title: string
  readonly event: string
  readonly params?: Params
}

// Some taps are recorded under the name of another tab; the statistics rely on that.
const knownTabs: readonly KnownTab[] = [
  { index: 0, title: '效果广告', event: LogConstant.effectAdsTab },
  { index: 1, title: '品牌广告', event: LogConstant.effectAdsTab },
  ranked(0, '热度榜', LogConstant.toviHotPageTab),
  ranked(1, '点赞榜', LogConstant.brandAdsTab),
  ranked(2, '评论榜', LogConstant.brandAdsTab),
  ranked(0, '青禾内容研究', LogConstant.creationPageContentTab),
  ranked(1, '创意研报', LogConstant.creationPageContentTab),
]

function ranked(index: number, title: string, event: string): KnownTab {
  return { index, title, event, params: LoggerParams.getParams({ index }) }
}

export function logTabClick(index: number, title: string | undefined): void {
  const tab = knownTabs.find((known) => known.index === index && known.title === title)
  if (tab) Logger.addClickEventLog(tab.event, tab.params)
}
