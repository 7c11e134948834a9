/** Records the shows of the inspiration page, with the tab that is selected there. */

import * as LogConstant from '#app/logger/log_constant.ts'
import { recordPageShow } from '#app/logger/page_show.ts'

/** The rankings of the popular videos. */
const rankings = ['热度榜', '评论榜', '点赞榜']

/** The selected tab, and the selected ranking on the tab of popular videos. */
export const afflatusPage = { currentIndex: 0, rankingIndex: 0 }

/** With `current` the record belongs to the same show as the one before. */
export function addPageLogger(current: boolean): void {
  const { currentIndex, rankingIndex } = afflatusPage
  if (currentIndex === 0) recordPageShow(LogConstant.kPageAfflatusAD, current)
  if (currentIndex === 1) recordPageShow(LogConstant.kPageAfflatusCase, current)
  // The college, at the third place, has records of its own.
  if (currentIndex === 3) {
    const tag = rankings[rankingIndex] ?? '无'
    recordPageShow(LogConstant.kPageAfflatusToviHot, current, { tag })
  }
}
