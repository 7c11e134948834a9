/** All courses of one category. */

import { useCallback, useEffect, useState } from 'react'
import * as LogConstant from '#app/logger/log_constant.ts'
import * as Logger from '#app/logger/logger.ts'
import { LoggerPageObserver } from '#app/logger/logger_page_observer.tsx'
import type { CourseSummary } from '#app/model/course_summary.ts'
import { CourseListBloc } from '#app/pages/college/bloc/course_list_bloc.ts'
import styles from '#app/pages/college/college_course_list_page.module.css'
import { CourseRow, CourseRowSkeleton } from '#app/pages/college/lesson_row.tsx'
import { openCourse } from '#app/routers/college_pages.ts'
import { PagedListView } from '#app/widgets/paged_list_view.tsx'
import { QNavigationBar } from '#app/widgets/qnavigationbar_widget.tsx'
import { SkeletonList } from '#app/widgets/skeleton/skeleton.tsx'
import type { ServerId } from '#toolkit/json_reader.ts'
import { unawaited } from '#toolkit/unawaited.ts'

interface CollegeCourseListPageProps {
  /**
   * May be left out as a whole or in part; the page fills each gap with a default of its own.
   */
  args?: { readonly categoryName?: string; readonly categoryId?: ServerId }
}

/**
 * What the log calls the page, a tap on a course, and the key under which the course's id is sent.
 * The key differs by category, so it is data here and not fixed in the handler.
 */
interface CategoryRecords {
  readonly page: string
  readonly tap: string
  /** The name of a course's id in the records. */
  readonly id: string
}

/** The names in the records, by the id of the category. */
const recordsOf: Readonly<Record<string, CategoryRecords>> = {
  1: {
    page: LogConstant.kPageIndustrySelectionCourseList,
    tap: LogConstant.kActionClickIndustrySelectionCourse,
    id: 'industry_id',
  },
  2: {
    page: LogConstant.kPageAutorityCourseList,
    tap: LogConstant.kActionClickAutorityCourse,
    id: 'course_id',
  },
}

export default function CollegeCourseListPage({ args = {} }: CollegeCourseListPageProps) {
  // The default id 0n has no entry in recordsOf, so a page opened without a category logs no taps.
  const { categoryName = '', categoryId = 0n } = args
  // Bound to the category of the first render; another category needs a newly mounted page.
  const [courses] = useState(() => new CourseListBloc(categoryId))
  useEffect(() => unawaited(courses.getNewData(), 'loading the courses'), [courses])
  // Object keys are strings, so the id is converted first: 1n becomes "1" and finds the entry
  // written as 1. Other ids give undefined, which the code below has to allow for.
  const records = recordsOf[String(categoryId)]
  // Handed to the list as its child function. The entries of recordsOf are constants of the
  // module, so the callback keeps its identity between renders for the same category.
  const row = useCallback(
    (course: CourseSummary) => {
      // The tap is logged before the page changes. Without records the log is skipped, but the
      // course still opens.
      const open = () => {
        if (records) Logger.addClickEventLog(records.tap, { [records.id]: course.lessonId })
        openCourse(course)
      }
      return <CourseRow lesson={course} onTap={open} />
    },
    [records],
  )
  return (
    <LoggerPageObserver pageName={records?.page ?? ''}>
      <QNavigationBar title={categoryName}>
        <div className={styles.scroller}>
          <PagedListView
            list={courses}
            canRefresh
            loading={
              <SkeletonList>
                <CourseRowSkeleton />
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
