/** A case in a list, with its figures. */

import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerElementObserver } from '#app/logger/logger_element_observer.tsx'
import * as LoggerParams from '#app/logger/logger_params.ts'
import type { Article } from '#app/model/article.ts'
import styles from '#app/pages/afflatus/case_row.module.css'
import { IndustryTag } from '#app/pages/afflatus/industry_tag.tsx'
import { goCaseDetailPage } from '#app/routers/navigator_util.ts'
import { VyImage } from '#packages/plumo_image/index.ts'
import { drawEach } from '#toolkit/draw_each.tsx'

/** The number of figures for which the row has room. */
const mostIndicators = 4

export function CaseRow({ article, index }: { article: Article; index: number }) {
  // The indicators may be missing, and then no figures are drawn. Of six, the first four are
  // shown.
  const { contentId, title, caption, coverUrl, majorIndustryName, indicators } = article
  // The same facts go with the record of a show and with both records of a tap.
  const facts = LoggerParams.getParams({ index, model: article })
  // A tap leaves two records before the page opens: one for the card, with the index beside the
  // facts, which are nested under articleid, and one with the facts alone. The article goes along
  // to the detail page, which loads it again by its id.
  const open = () => {
    Logger.addClickEventLog(LogConstant.kActionClickAfflatusCaseCard, { index, articleid: facts })
    Logger.addClickEventLog(LogConstant.kActionCase, facts)
    goCaseDetailPage(article)
  }
  // The key joins the id and the place: contentId 12 at index 3 ends in '12&3'. The same case at
  // another place therefore has a key of its own.
  return (
    <LoggerElementObserver
      element={LogConstant.kActionClickAfflatusCaseCard}
      storageKey={`AfflatusPageCaseArticleList${contentId}&${index}`}
      params={facts}
    >
      <button type="button" className={styles.row} onClick={open}>
        <span className={styles.texts}>
          <b>{title}</b>
          <span className={styles.caption}>
            <IndustryTag industry={majorIndustryName} />
            <span>{caption}</span>
          </span>
          <span className={styles.indicators}>
            {drawEach(indicators?.slice(0, mostIndicators), ({ label, value }) => (
              <span>
                <strong>{value}</strong>
                {label}
              </span>
            ))}
          </span>
        </span>
        <span className={styles.cover}>{coverUrl && <VyImage src={coverUrl} />}</span>
      </button>
    </LoggerElementObserver>
  )
}
