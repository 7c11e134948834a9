/*
 * Wraps a single report card in an observer, with the same element name for the observer and the
 * tap.
 */
import * as LogConstant from '#app/logger/log_constant.ts'
import { LoggerElementObserver } from '#app/logger/logger_element_observer.tsx'
import type { Article } from '#app/model/article.ts'
import { ReportCard } from '#app/pages/home/widget/report_card.tsx'

/** The newest report on creative work. */
export function Report({ report }: { report: Article | undefined }) {
  // The section list passes undefined when the server sent no reports; then neither a card nor an
  // observer is drawn.
  if (!report) return null
  return (
    <LoggerElementObserver
      element={LogConstant.kActionGoodReport}
      storageKey="home_creative_article"
      params={{ index: 0, articleid: report.contentId ?? '' }}
    >
      <ReportCard report={report} index={0} action={LogConstant.kActionGoodReport} />
    </LoggerElementObserver>
  )
}
