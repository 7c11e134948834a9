/** Cases (successful ads), three across the screen. */

import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerElementObserver } from '#app/logger/logger_element_observer.tsx'
import type { Article } from '#app/model/article.ts'
import { CardStrip } from '#app/pages/home/widget/card_strip.tsx'
import styles from '#app/pages/home/widget/sections/selected_cases.module.css'
import { goCaseDetailPage } from '#app/routers/navigator_util.ts'
import { VyImage } from '#packages/plumo_image/index.ts'
import { drawEach } from '#toolkit/draw_each.tsx'

/**
 * Unlike the strips of ads and films, this one gets no `onMore`, so the link beside the section's
 * title is the way to further cases.
 */
export const SelectedCases = ({ cases }: { cases: readonly Article[] }) => (
  <CardStrip>
    {drawEach(cases, (article, index) => (
      <CaseCard article={article} index={index} />
    ))}
  </CardStrip>
)

/**
 * One case: its cover, with the industry on it when that is known, and its title below. Without a
 * cover the card remains and can still be tapped.
 */
function CaseCard({ article, index }: { article: Article; index: number }) {
  // Used for both the observer and the click. A case without an id is recorded with an empty one,
  // so its position still tells it apart.
  const facts = { index, articleid: article.contentId ?? '' }
  // The detail page receives the whole article, not only its id.
  const open = () => {
    goCaseDetailPage(article)
    Logger.addClickEventLog(LogConstant.kActionGoodCase, facts)
  }
  return (
    <LoggerElementObserver
      element={LogConstant.kActionGoodCase}
      storageKey={`selectionVideo_${index}`}
      params={facts}
    >
      <button type="button" className={styles.card} onClick={open}>
        <span className={styles.cover}>
          {article.coverUrl && <VyImage src={article.coverUrl} />}
          {article.majorIndustryName && (
            <span className={styles.industry}>{article.majorIndustryName}</span>
          )}
        </span>
        <span className={styles.title}>{article.title}</span>
      </button>
    </LoggerElementObserver>
  )
}
