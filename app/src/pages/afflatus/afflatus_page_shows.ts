/** Records the shows of the inspiration page, with the tab that is selected there. */

import { inspirationTab } from '#app/blocs/inspiration_tab.ts'
import * as LogConstant from '#app/logger/log_constant.ts'
import { recordPageShow } from '#app/logger/page_show.ts'

/** The rankings of the popular videos. */
const rankings = ['热度榜', '评论榜', '点赞榜']

/** The selected ranking on the tab of popular videos. */
export const afflatusPage = { rankingIndex: 0 }

/** With `current` the record belongs to the same show as the one before. */
export function addPageLogger(current: boolean): void {
  const { value: tab } = inspirationTab
  if (tab === 0) recordPageShow(LogConstant.kPageAfflatusAD, current)
  if (tab === 1) recordPageShow(LogConstant.kPageAfflatusCase, current)
  // The college, at the third place, has records of its own.
  if (tab === 3) {
    const tag = rankings[afflatusPage.rankingIndex] ?? '无'
    recordPageShow(LogConstant.kPageAfflatusToviHot, current, { tag })
  }
}
