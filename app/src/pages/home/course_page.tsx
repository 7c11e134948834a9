/** All reports on creative work. */

import { useEffect, useState } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import { LoggerElementObserver } from '#app/logger/logger_element_observer.tsx'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import type { Article } from '#app/model/article.ts'
import { CourseBloc } from '#app/pages/home/bloc/article_lists.ts'
import styles from '#app/pages/home/course_page.module.css'
import { ReportCard } from '#app/pages/home/widget/report_card.tsx'
import { ReportSkeleton } from '#app/pages/home/widget/skeletons.tsx'
import { PagedListView } from '#app/widgets/paged_list_view.tsx'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'
import { SkeletonList } from '#app/widgets/skeleton/skeleton.tsx'
import { unawaited } from '#toolkit/unawaited.ts'

export default function CoursePage() {
  // Created once for each mount and never replaced, so every visit to the page begins with an
  // empty list of its own. The home tab, by contrast, keeps its content in a shared instance.
  const [reports] = useState(() => new CourseBloc())
  // Since the bloc stays the same, later renders don't repeat this first load; refreshing and
  // further pages are left to PagedListView.
  useEffect(() => unawaited(reports.getNewData(), 'loading the reports'), [reports])
  return (
    <LoggerPageObserver pageName={LogConstant.creationPage}>
      <QNavigationBar title="创意研报">
        <div className={styles.scroller}>
          <PagedListView
            list={reports}
            canRefresh
            loading={
              <SkeletonList>
                <ReportSkeleton />
              </SkeletonList>
            }
          >
            {row}
          </PagedListView>
        </div>
      </QNavigationBar>
    </LoggerPageObserver>
  )
}

/**
 * Defined outside the component, so PagedListView receives the same function at each render. The
 * storage key is built from the position, not from the report: the first row has course_page_0
 * whichever report it holds. A report without a contentId is logged with an empty articleid.
 */
const row = (report: Article, index: number) => (
  <LoggerElementObserver
    element={LogConstant.kActionGoodAd}
    storageKey={`course_page_${index}`}
    params={{ index, articleid: report.contentId ?? '' }}
  >
    <div className={styles.row}>
      <ReportCard report={report} index={index} action={LogConstant.kActionCreative} />
    </div>
  </LoggerElementObserver>
)
